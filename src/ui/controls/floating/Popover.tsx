import { Popover as Base } from '@base-ui/react/popover'
import { useRender } from '@base-ui/react/use-render'
import { type ComponentProps, createContext, type ReactElement, use, useState } from 'react'
import { type OpenStateProps, type RootProps, useBackAwareRoot } from '../back/useBackAwareOpenState.ts'
import { OverlayDepth } from '../back/useOverlayBack.tsx'
import { classes, type Styled } from '../classes.ts'
import { portalContainerRef, stopFocusLoss, usePortalContainer } from './portalContainer.ts'

/** The element of a `PopoverAnchor`, and its setter. */
const Anchor = createContext<[HTMLElement | null, (anchor: HTMLElement | null) => void]>([null, () => {}])

export function Popover(props: RootProps<Base.Root.Props>) {
  const root = useBackAwareRoot(props)
  return (
    <OverlayDepth>
      <Anchor value={useState<HTMLElement | null>(null)}>
        <Base.Root {...root} />
      </Anchor>
    </OverlayDepth>
  )
}

export function PopoverTrigger(props: Base.Trigger.Props) {
  return <Base.Trigger data-slot="popover-trigger" {...props} />
}

/** Positions the popover beside this element instead of its trigger. */
export function PopoverAnchor({ render, ...rest }: useRender.ComponentProps<'div'>) {
  const [, setAnchor] = use(Anchor)
  return useRender({ render, ref: setAnchor, props: { 'data-slot': 'popover-anchor', ...rest } })
}

interface PopoverContentProps
  extends Styled<Base.Popup.Props>,
    Pick<
      Base.Positioner.Props,
      'side' | 'align' | 'sideOffset' | 'alignOffset' | 'anchor' | 'collisionPadding'
    > {
  /** Overrides the default, which is the topmost dialog. */
  portalContainer?: HTMLElement | null
}

export function PopoverContent({
  className,
  side,
  align = 'center',
  sideOffset = 4,
  alignOffset,
  anchor,
  collisionPadding = 8,
  portalContainer,
  ...rest
}: PopoverContentProps) {
  const [ownAnchor] = use(Anchor)
  return (
    <Base.Portal ref={stopFocusLoss} container={portalContainerRef(usePortalContainer(portalContainer))}>
      <Base.Positioner
        className="overlay-floating"
        side={side}
        align={align}
        sideOffset={sideOffset}
        alignOffset={alignOffset}
        anchor={anchor ?? ownAnchor ?? undefined}
        collisionPadding={collisionPadding}
      >
        <Base.Popup
          data-slot="popover-content"
          className={classes('overlay-floating popover', className)}
          {...rest}
        />
      </Base.Positioner>
    </Base.Portal>
  )
}

interface BackAwarePopoverProps extends OpenStateProps, ComponentProps<typeof PopoverContent> {
  /** The control that opens the popover. */
  trigger: ReactElement
}

/** A trigger and its popover in one. */
export function BackAwarePopover({
  isOpen,
  defaultOpen,
  onOpenChange,
  trigger,
  ...content
}: BackAwarePopoverProps) {
  return (
    <Popover open={isOpen} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <PopoverTrigger render={trigger} />
      <PopoverContent {...content} />
    </Popover>
  )
}
