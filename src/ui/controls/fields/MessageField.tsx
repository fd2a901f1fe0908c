import type { useUnsentText } from '../../../transport/useUnsentText.ts'
import { IconButton } from '../buttons/IconButton.tsx'
import { TextArea } from './TextArea.tsx'

interface MessageFieldProps {
  unsent: ReturnType<typeof useUnsentText>
  label: string
  /** The translation key of the button's label. */
  sendLabel: string
  rows: number
  maxRows: number
  maxLength: number
}

/** A text that people send, such as a comment, with the button for it. */
export function MessageField({ unsent, label, sendLabel, ...size }: MessageFieldProps) {
  const { text, field, send, isSending } = unsent
  return (
    <div className="flex items-end gap-2">
      <TextArea className="flex-1" aria-label={label} placeholder={label} {...size} {...field} />
      <IconButton
        tooltip={sendLabel}
        icon="send"
        size={20}
        containerSize={40}
        loading={isSending}
        disabled={text.trim() === ''}
        onClick={send}
      />
    </div>
  )
}
