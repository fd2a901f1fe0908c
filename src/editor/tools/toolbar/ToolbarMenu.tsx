import { useEditorRef } from 'platejs/react'
import { type ComponentProps, type ReactElement, useEffect, useRef, useState } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { isFocusElsewhere } from '../../../ui/controls/menus/isFocusElsewhere.ts'
import { unparsedTexts } from '../../surface/longNotes/UnparsedText.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { watchEditor } from '../../surface/selectionState.ts'

interface ToolbarMenuProps extends ComponentProps<typeof DropdownMenuContent> {
  trigger: ReactElement
  onOpenChange?: (isOpen: boolean) => void
  /** Closes the menu as soon as the text is changed, by its buttons or by writing on. */
  closesOnChange?: boolean
}

/** The kit's menu takes this as its popover does, but its types leave it out. */
const focusUnlessTouched = { initialFocus: (interaction: string) => interaction !== 'touch' }

/**
 * A menu of a toolbar. On closing, the text gets the focus back. A menu that is opened by touch never takes it: the
 * on-screen keyboard would close, and move everything on the screen.
 */
export function ToolbarMenu({
  trigger,
  onOpenChange,
  closesOnChange = false,
  align = 'start',
  ...content
}: ToolbarMenuProps) {
  const editor = useEditorRef()
  const popup = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    if (!isOpen || !closesOnChange) return
    const { marks } = editor
    let { children } = editor
    let unparsed = unparsedTexts.get(editor)?.length
    return watchEditor(editor, () => {
      const { length } = unparsedTexts.get(editor) ?? {}
      // The rest of a long note arrives meanwhile, which is no change.
      if (length !== unparsed) ({ children } = editor)
      unparsed = length
      // The browser's colour dialog reports each colour on the way to the right one, and would close with the menu.
      const hasOpenMenu = popup.current?.querySelector('[data-popup-open]')
      if (!hasOpenMenu && (editor.children !== children || editor.marks !== marks)) setOpen(false)
    })
  }, [editor, isOpen, closesOnChange])
  return (
    <DropdownMenu
      modal={false}
      open={isOpen}
      onOpenChange={(next) => {
        setOpen(next)
        onOpenChange?.(next)
        if (!next && !isFocusElsewhere()) focusNow(editor)
      }}
    >
      <DropdownMenuTrigger render={trigger} />
      <DropdownMenuContent
        ref={popup}
        align={align}
        {...focusUnlessTouched}
        finalFocus={false}
        onMouseDown={(event) => event.preventDefault()}
        {...content}
      />
    </DropdownMenu>
  )
}
