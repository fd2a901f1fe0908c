import { Popover as Base } from '@base-ui/react/popover'
import { useRender } from '@base-ui/react/use-render'
import { createContext, use, useState } from 'react'
import { OverlayDepth } from './back/OverlayDepth.tsx'
import { classes } from './classes.ts'
import { keepFocusLoss, usePortalContainer, whileItLasts } from './portalContainer.ts'
import type { Styled } from './styled.ts'
import { type RootProps, useBackAwareRoot } from './useBackAwareRoot.ts'

/** The element of a `PopoverAnchor`, and how it reports itself. */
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

/** What the popover lies beside, where that is not its trigger. */
export function PopoverAnchor({ render, ...rest }: useRender.ComponentProps<'div'>) {
  const [, setAnchor] = use(Anchor)
  return useRender({ render, ref: setAnchor, props: { 'data-slot': 'popover-anchor', ...rest } })
}

interface PopoverContentProps
  extends Styled<Base.Popup.Props>,
    Pick<Base.Positioner.Props, 'side' | 'align' | 'sideOffset' | 'alignOffset' | 'anchor'> {
  /** Instead of the topmost dialog, where popovers are rendered by themselves. */
  portalContainer?: HTMLElement | null
}

export function PopoverContent({
  className,
  side,
  align = 'center',
  sideOffset = 4,
  alignOffset,
  anchor,
  portalContainer,
  ...rest
}: PopoverContentProps) {
  const [ownAnchor] = use(Anchor)
  return (
    <Base.Portal ref={keepFocusLoss} container={whileItLasts(usePortalContainer(portalContainer))}>
      <Base.Positioner
        className="overlay-floating"
        side={side}
        align={align}
        sideOffset={sideOffset}
        alignOffset={alignOffset}
        anchor={anchor ?? ownAnchor ?? undefined}
        collisionPadding={8}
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
