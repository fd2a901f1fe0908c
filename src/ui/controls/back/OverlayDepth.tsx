import { createContext, type ReactNode, use } from 'react'

const Depth = createContext(0)

export const useOverlayDepth = () => use(Depth)

/** Surrounds what an overlay contains: overlays opened from in there close before it. */
export function OverlayDepth({ children }: { children: ReactNode }) {
  return <Depth value={useOverlayDepth() + 1}>{children}</Depth>
}
