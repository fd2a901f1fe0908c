import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { topEditor } from '../../composer/openEditors.ts'
import { type AiWritingType, longestRewritten } from '../../contracts/ai/writing.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AnswerMarkdown } from '../answer/AnswerMarkdown.tsx'
import { SelectionAnchoredPopover } from './SelectionAnchoredPopover.tsx'

interface AiWritePopProps {
  rect?: DOMRect
  show: boolean
  onHide: () => void
}

/** A panel in which AI writes text for the open note. */
export function AiWritePop({ rect, show, onHide }: AiWritePopProps) {
  const isWide = useMediaQuery(wideScreen)
  const prompt = useRef<HTMLInputElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the open panel may be asked for beside other words
  useEffect(() => {
    if (show) prompt.current?.focus()
  }, [show, rect])
  const hide = () => {
    onHide()
    event.emit('editor:focus')
  }
  return (
    <SelectionAnchoredPopover
      show={show}
      onHide={hide}
      anchorRect={rect}
      maxWidth={isWide ? 700 : 400}
      maxHeight={isWide ? 600 : 400}
      closeOnClickOutside={false}
      content={<WritingPanel prompt={prompt} onHide={hide} />}
    />
  )
}

interface WritingPanelProps {
  prompt: RefObject<HTMLInputElement | null>
  onHide: () => void
}

const WritingPanel = observer(function WritingPanel({ prompt, onHide }: WritingPanelProps) {
  const { t } = useTranslation()
  const ai = RootStore.Get(AiStore)
  const { writeQuestion, writingResponseText, isLoading, isWriting } = ai
  const [isPartRead, setPartRead] = useState(false)
  useEffect(() => void ai.loadChatModels(), [ai])

  const write = (type: AiWritingType) => {
    const content = topEditor()?.editorAdapter?.getValue()
    if (content === undefined) return console.error('No note is open to write for')
    setPartRead(type !== 'expand' && content.length > longestRewritten)
    void ai.writeStream(type, content)
  }
  const submit = () => {
    if (writeQuestion.trim()) write('custom')
  }
  const settle = (isAccepted: boolean) => {
    const text = ai.writingResponseText
    ai.forgetAnswer()
    if (isAccepted && text) topEditor()?.insertAnswer(text)
    onHide()
  }
  return (
    <div className="ai-writing" data-ai-tools>
      <div className="ai-writing-prompt">
        <Icon icon="hugeicons:ai-beautify" width={18} />
        <input
          ref={prompt}
          value={writeQuestion}
          placeholder={`${t('tool-prompt')}...`}
          aria-label={t('generate-with-ai')}
          onChange={({ currentTarget }) => {
            ai.writeQuestion = currentTarget.value
          }}
          onKeyDown={(key: KeyboardEvent) => {
            // They also confirm and dismiss the text of an input method.
            if (isForInputMethod(key.nativeEvent)) return
            if (key.key === 'Enter') submit()
            if (key.key !== 'Escape') return
            // It must not close the dialog of the note too.
            key.preventDefault()
            key.stopPropagation()
            onHide()
          }}
        />
        {isLoading ? (
          <LoadingIcon size={18} />
        ) : (
          <IconButton icon="ri:send-plane-fill" tooltip="send" onClick={submit} />
        )}
      </div>
      {writingResponseText && <Answer text={writingResponseText} isGrowing={isLoading} />}
      {writingResponseText && isPartRead && (
        <p role="status" className="text-muted">
          {t('ai-editor-part-read')}
        </p>
      )}
      {isWriting && (
        <div className="ai-writing-buttons">
          <Button size="sm" variant="primary" onClick={() => settle(true)}>
            {t('accept')}
          </Button>
          <Button size="sm" onClick={() => settle(false)}>
            {t('reject')}
          </Button>
          <Button size="sm" onClick={() => ai.abortAiWrite()}>
            {t('stop')}
          </Button>
        </div>
      )}
      <div className="ai-writing-buttons">
        <Button size="sm" variant="ghost" onClick={() => write('expand')}>
          {t('ai-expand')}
        </Button>
        <Button size="sm" variant="ghost" onClick={() => write('polish')}>
          {t('ai-polish')}
        </Button>
        <IconButton
          icon={isLoading ? <LoadingIcon size={18} /> : 'material-symbols:close'}
          tooltip="close"
          onClick={onHide}
        />
      </div>
    </div>
  )
})

function Answer({ text, isGrowing }: { text: string; isGrowing: boolean }) {
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to the end whenever the text grows
  useEffect(() => {
    if (box.current) box.current.scrollTop = box.current.scrollHeight
  }, [text])
  return (
    <div ref={box} className="ai-writing-answer">
      {isGrowing ? text : <AnswerMarkdown text={text} />}
    </div>
  )
}
