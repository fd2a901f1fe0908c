import { lazy } from 'react'

/** The blocks that bring much code with them. */
export const HighlightedCode = lazy(async () => ({
  default: (await import('./HighlightedCode.tsx')).HighlightedCode,
}))
export const MermaidWrapper = lazy(async () => ({
  default: (await import('./MermaidWrapper.tsx')).MermaidWrapper,
}))
export const MarkmapWrapper = lazy(async () => ({
  default: (await import('./MarkmapWrapper.tsx')).MarkmapWrapper,
}))
export const EchartsWrapper = lazy(async () => ({
  default: (await import('./EchartsWrapper.tsx')).EchartsWrapper,
}))
