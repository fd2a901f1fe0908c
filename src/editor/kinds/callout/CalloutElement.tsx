import './callout.css'
import { useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover } from '../../../ui/controls/floating/Popover.tsx'
import { calloutLooks } from '../../../ui/textStyle.ts'
import type { Callout } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusAfter, focusNow } from '../../surface/renderNow.tsx'
import { EmojiPanel } from '../../tools/emoji/EmojiPopover.tsx'
import { keepCalloutIcon } from '../../writing/blocks/calloutIcon.ts'

/** A tinted box, whose emoji can be changed. */
export function CalloutElement({ editor, attributes, element, children }: ElementProps<Callout>) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const icon = useRef<HTMLButtonElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const close = () => {
    setOpen(false)
    focusAfter(editor, panel.current)
  }
  const { className, style } = calloutLooks(element.backgroundColor)
  return (
    <div {...attributes} className={className} style={{ ...attributes.style, ...style }}>
      <button
        ref={icon}
        type="button"
        contentEditable={false}
        className="callout-icon"
        aria-label={t('callout-emoji')}
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => setOpen(!editor.api.isReadOnly())}
      >
        {element.icon || '💡'}
      </button>
      {isOpen && (
        // Mounted only while open: a closed popover per callout would slow down long notes.
        <Popover open onOpenChange={close}>
          <EmojiPanel
            ref={panel}
            anchor={icon}
            onOpenChange={close}
            onSelect={({ native }) => {
              editor.tf.setNodes({ icon: native }, { at: element })
              keepCalloutIcon(native)
              setOpen(false)
              focusNow(editor)
            }}
          />
        </Popover>
      )}
      <div>{children}</div>
    </div>
  )
}
