import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, useEffect, useRef } from 'react'
import type { AiWritingType } from '../../contracts/ai/writing.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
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
  return (
    <SelectionAnchoredPopover
      show={show}
      onHide={onHide}
      anchorRect={rect}
      maxWidth={isWide ? 700 : 400}
      maxHeight={isWide ? 600 : 400}
      closeOnClickOutside={false}
      content={<WritingPanel onHide={onHide} />}
    />
  )
}

/** Returns the text of the note that is being created or edited. */
function openText(): string | undefined {
  const { isCreateMode, noteContent, curSelectedNote } = RootStore.Get(QuenzoStore)
  return isCreateMode ? noteContent : curSelectedNote?.content
}

const WritingPanel = observer(function WritingPanel({ onHide }: { onHide: () => void }) {
  const { t } = useTranslation()
  const ai = RootStore.Get(AiStore)
  const { writeQuestion, writingResponseText, isLoading, isWriting } = ai

  const write = (type: AiWritingType) => {
    const content = openText()
    if (content === undefined) console.error('No note is open to write for')
    else void ai.writeStream(type, content)
  }
  const submit = () => {
    if (writeQuestion.trim()) write('custom')
  }
  const settle = (isAccepted: boolean) => {
    const text = ai.writingResponseText
    // Abort first, or further text would appear in the cleared panel.
    ai.abortAiWrite()
    if (isAccepted) event.emit('editor:insert', text)
    Object.assign(ai, { writingResponseText: '', writeQuestion: '' })
    onHide()
  }
  return (
    <div className="ai-writing">
      <div className="ai-writing-prompt">
        <Icon icon="hugeicons:ai-beautify" width={18} />
        <input
          value={writeQuestion}
          placeholder={`${t('tool-prompt')}...`}
          aria-label={t('generate-with-ai')}
          onChange={({ currentTarget }) => {
            ai.writeQuestion = currentTarget.value
          }}
          onKeyDown={(key: KeyboardEvent) => {
            // Enter also confirms the text of an input method.
            if (key.key === 'Enter' && !isForInputMethod(key.nativeEvent)) submit()
          }}
        />
        {isLoading ? (
          <LoadingIcon size={18} />
        ) : (
          <IconButton icon="ri:send-plane-fill" tooltip="send" onClick={submit} />
        )}
      </div>
      {writingResponseText && <Answer text={writingResponseText} isGrowing={isLoading} />}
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
