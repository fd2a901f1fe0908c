import { Tooltip as Base } from '@base-ui/react/tooltip'
import { type ComponentProps, createContext, type ReactNode, use } from 'react'
import { classes } from './classes.ts'
import type { Styled } from './styled.ts'

const OpeningDelay = createContext(0)

interface TooltipProviderProps {
  /** Milliseconds. */
  delayDuration?: number
  children: ReactNode
}

/** Sets how long the tooltips inside wait. Without a provider they open at once. */
export function TooltipProvider({ delayDuration = 0, children }: TooltipProviderProps) {
  return <OpeningDelay value={delayDuration}>{children}</OpeningDelay>
}

export const Tooltip = Base.Root

export function TooltipTrigger(props: ComponentProps<typeof Base.Trigger>) {
  return <Base.Trigger data-slot="tooltip-trigger" delay={use(OpeningDelay)} {...props} />
}

type TooltipContentProps = Styled<Base.Popup.Props> &
  Pick<Base.Positioner.Props, 'side' | 'align' | 'sideOffset' | 'anchor'>

export function TooltipContent({
  className,
  side = 'top',
  align,
  sideOffset = 0,
  anchor,
  ...rest
}: TooltipContentProps) {
  return (
    <Base.Portal container={document.body}>
      <Base.Positioner
        className="overlay-floating"
        side={side}
        align={align}
        sideOffset={sideOffset}
        anchor={anchor}
      >
        <Base.Popup
          data-slot="tooltip-content"
          className={classes('tooltip overlay-floating', className)}
          {...rest}
        />
      </Base.Positioner>
    </Base.Portal>
  )
}
