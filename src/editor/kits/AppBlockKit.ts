import { createPlatePlugin } from 'platejs/react'
import { AppBlockElement } from '../elements/AppBlockElement.tsx'

export const AppBlockKit = [
  createPlatePlugin({
    key: 'app-block',
    node: { isElement: true, isVoid: true, component: AppBlockElement },
  }),
]
