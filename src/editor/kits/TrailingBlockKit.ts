import { TrailingBlockPlugin } from 'platejs'
import { toPlatePlugin } from 'platejs/react'

export const TrailingBlockKit = [toPlatePlugin(TrailingBlockPlugin)]
