import { Popover } from '@base-ui/react/popover'
import { useEditorRef } from 'platejs/react'
import type { ComponentProps } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { usePortalContainer } from '../../ui/controls/floating/portalContainer.ts'

interface CaretPanelProps extends Omit<ComponentProps<'div'>, 'children'> {
  anchor: ComponentProps<typeof Popover.Positioner>['anchor']
  side?: 'top' | 'bottom'
  align?: 'start' | 'center'
  /** The gap between the anchor and the panel. */
  sideOffset?: number
  children: React.ReactNode
}

/**
 * A floating panel that opens and closes with the position of the caret. Unlike a popover it neither takes the focus nor
 * handles the back button: its parent unmounts it.
 */
export function CaretPanel({
  anchor,
  side = 'bottom',
  align = 'start',
  sideOffset = 8,
  className,
  ...rest
}: CaretPanelProps) {
  const editor = useEditorRef()
  // If the editor's dialog is closing, the panel would otherwise open outside of it, and stay while it fades.
  const dialog = editor.api.toDOMNode(editor)?.closest<HTMLElement>('[role="dialog"]')
  return (
    <Popover.Root open>
      <Popover.Portal container={usePortalContainer(dialog)}>
        <Popover.Positioner
          className="overlay-floating"
          anchor={anchor}
          side={side}
          align={align}
          sideOffset={sideOffset}
          collisionPadding={12}
        >
          <Popover.Popup
            {...rest}
            className={classes('popover', className)}
            initialFocus={false}
            finalFocus={false}
          />
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  )
}
