import { createPlatePlugin } from 'platejs/react'
import { TocElement } from '../elements/TocElement.tsx'

export const TocKit = [
  createPlatePlugin({ key: 'toc', node: { isElement: true, isVoid: true, component: TocElement } }),
]
