import { useEditorRef } from 'platejs/react'
import { type ComponentProps, type ReactElement, useRef, useState } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { focusNow } from '../surface/renderNow.tsx'

interface ToolbarMenuProps extends ComponentProps<typeof DropdownMenuContent> {
  trigger: ReactElement
}

/** The kit's menu takes this as its popover does, but its types leave it out. */
const focusUnlessTouched = { initialFocus: (interaction: string) => interaction !== 'touch' }

/**
 * A menu of a toolbar. On closing, the text gets the focus back. A menu that is opened by touch never takes it: the
 * on-screen keyboard would close, and move everything on the screen.
 */
export function ToolbarMenu({ trigger, align = 'start', ...content }: ToolbarMenuProps) {
  const editor = useEditorRef()
  const popup = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <DropdownMenu
      modal={false}
      open={isOpen}
      onOpenChange={(next) => {
        setOpen(next)
        if (!next && popup.current?.contains(document.activeElement)) focusNow(editor)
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
