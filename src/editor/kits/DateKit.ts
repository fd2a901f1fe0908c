import { createPlatePlugin } from 'platejs/react'
import { DateElement } from '../elements/DateElement.tsx'

export const DateKit = [
  createPlatePlugin({
    key: 'date',
    node: { isElement: true, isInline: true, isVoid: true, component: DateElement },
  }),
]
