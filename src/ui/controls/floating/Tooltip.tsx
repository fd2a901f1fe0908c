import { Tooltip as Base } from '@base-ui/react/tooltip'
import { type ComponentProps, createContext, type ReactNode, type SyntheticEvent, use } from 'react'
import { classes, type Styled } from '../classes.ts'

const Delay = createContext(0)

interface TooltipProviderProps {
  /** Milliseconds. */
  delayDuration?: number
  children: ReactNode
}

/** Sets the opening delay of the tooltips inside. Without a provider there is none. */
export function TooltipProvider({ delayDuration = 0, children }: TooltipProviderProps) {
  return <Delay value={delayDuration}>{children}</Delay>
}

export const Tooltip = Base.Root

export function TooltipTrigger(props: ComponentProps<typeof Base.Trigger>) {
  return <Base.Trigger data-slot="tooltip-trigger" delay={use(Delay)} {...props} />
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
          // React hands them on to the control that the tooltip explains, which would act. Menus open on "mousedown".
          onPointerDown={stopPropagation}
          onMouseDown={stopPropagation}
          onClick={stopPropagation}
          {...rest}
        />
      </Base.Positioner>
    </Base.Portal>
  )
}

const stopPropagation = (event: SyntheticEvent) => event.stopPropagation()

export interface TooltipLook {
  side?: 'top' | 'right' | 'bottom' | 'left' | 'inline-end'
  align?: 'start' | 'center' | 'end'
  /** Pixels between the control and the tooltip. */
  sideOffset?: number
  className?: string
}

interface ControlledTooltipProps extends TooltipLook {
  anchor: () => Element | null
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  children: ReactNode
}

/** A tooltip without a trigger: its parent opens and closes it. */
export function ControlledTooltip({
  anchor,
  isOpen,
  onOpenChange,
  children,
  ...look
}: ControlledTooltipProps) {
  return (
    <Tooltip open={isOpen} onOpenChange={onOpenChange}>
      <TooltipContent
        anchor={anchor}
        sideOffset={4}
        {...look}
        onPointerEnter={() => onOpenChange(true)}
        onPointerLeave={() => onOpenChange(false)}
      >
        {children}
      </TooltipContent>
    </Tooltip>
  )
}
