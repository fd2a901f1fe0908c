import { useReadOnly } from 'platejs/react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { captionText } from '../../document/captionText.ts'
import type { Media } from '../../document/document.ts'
import { leaveField } from '../../surface/caret/leaveField.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { FieldInText } from '../../surface/FieldInText.tsx'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'
import { writeInField } from '../../surface/writeInField.ts'
import { openCaption, useIsCaptionOpen } from './openCaption.ts'

interface CaptionProps extends Pick<ElementProps<Media>, 'editor' | 'element'> {
  isSelected: boolean
}

/** The caption of a medium. An empty one is hidden until somebody asks for it. */
export function Caption({ editor, element, isSelected }: CaptionProps) {
  const isReadOnly = useReadOnly()
  const isOpen = useIsCaptionOpen(editor, element.id)
  const text = captionText(element.caption)
  if (!text && !isOpen) return null
  return (
    <figcaption>
      {isReadOnly ? text : <CaptionTextarea {...{ editor, element, isSelected, text }} takesFocus={isOpen} />}
    </figcaption>
  )
}

interface CaptionTextareaProps extends CaptionProps {
  text: string
  takesFocus: boolean
}

function CaptionTextarea({ editor, element, isSelected, text, takesFocus }: CaptionTextareaProps) {
  const { t } = useTranslation()
  const field = useRef<HTMLTextAreaElement>(null)
  const [value, setValue] = useState(text)
  const [stored, setStored] = useState(text)
  // The editor renders later than the field, whose caret would jump to the end of a value from the note.
  if (stored !== text) {
    setStored(text)
    setValue(text)
  }
  useEffect(() => {
    if (takesFocus) field.current?.focus()
  }, [takesFocus])
  useSelectedKey(editor, isSelected, 'ArrowDown', () => field.current?.focus())

  const save = (caption: string) => writeInField(editor, element, { caption: [{ text: caption }] })
  const handleKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    if (isForInputMethod(event.nativeEvent)) return
    const isForward = event.key === 'ArrowDown' || event.key === 'Enter'
    if (!isForward && event.key !== 'ArrowUp' && event.key !== 'Escape') return
    event.preventDefault()
    event.stopPropagation()
    leaveField(editor, editor.api.findPath(element), isForward ? 'next' : 'block')
  }
  return (
    <FieldInText>
      <textarea
        ref={field}
        rows={1}
        value={value}
        placeholder={t('write-a-caption')}
        aria-label={t('caption')}
        onChange={({ target, nativeEvent }) => {
          setValue(target.value)
          const isComposing = nativeEvent instanceof InputEvent && nativeEvent.isComposing
          if (!isComposing) save(target.value)
        }}
        onCompositionEnd={({ currentTarget }) => save(currentTarget.value)}
        onKeyDown={handleKeyDown}
        onBlur={() => openCaption(editor, undefined)}
      />
    </FieldInText>
  )
}
