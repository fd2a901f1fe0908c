import { Popover } from '@base-ui/react/popover'
import type { ComponentProps } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { usePortalContainer } from '../../ui/controls/portalContainer.ts'

interface CaretPanelProps extends Omit<ComponentProps<'div'>, 'children'> {
  anchor: ComponentProps<typeof Popover.Positioner>['anchor']
  side?: 'top' | 'bottom'
  children: React.ReactNode
}

/**
 * A panel beside the text that comes and goes with the caret. Unlike a popover it neither takes the focus nor
 * asks for the back button: its owner closes it.
 */
export function CaretPanel({ anchor, side = 'bottom', className, ...rest }: CaretPanelProps) {
  return (
    <Popover.Root open>
      <Popover.Portal container={usePortalContainer()}>
        <Popover.Positioner
          className="overlay-floating"
          anchor={anchor}
          side={side}
          align="start"
          sideOffset={8}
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
