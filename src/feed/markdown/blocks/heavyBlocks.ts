import { lazy } from 'react'
import { scrollRest } from '../../../platform/scrollRest.ts'

/** The blocks that bring much code with them. That of a drawing takes many frames to start. */
export const HighlightedCode = lazy(async () => ({
  default: (await import('./HighlightedCode.tsx')).HighlightedCode,
}))
export const MermaidWrapper = lazy(async () => {
  await scrollRest()
  return { default: (await import('./MermaidWrapper.tsx')).MermaidWrapper }
})
export const MarkmapWrapper = lazy(async () => {
  await scrollRest()
  return { default: (await import('./MarkmapWrapper.tsx')).MarkmapWrapper }
})
export const EchartsWrapper = lazy(async () => {
  await scrollRest()
  return { default: (await import('./EchartsWrapper.tsx')).EchartsWrapper }
})
