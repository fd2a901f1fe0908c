import type { UserConfig } from '../../contracts/userConfig.ts'
import { fontManager } from '../fonts/fontManager.ts'
import { applyGlobalFont } from '../fonts/globalFont.ts'
import { StorageState } from '../StorageState.ts'
import { applyThemeColor } from './applyThemeColor.ts'

/** The settings that every screen shows. */
export type Look = Pick<UserConfig, 'themeColor' | 'fontStyle' | 'globalFontSize' | 'globalFontWeight'>

export const lookOf = ({ themeColor, fontStyle, globalFontSize, globalFontWeight }: Look): Look => ({
  themeColor,
  fontStyle,
  globalFontSize,
  globalFontWeight,
})

const lastLook = new StorageState<{ userId?: string; look?: Look }>({ key: 'quenzo:last-look', default: {} })

function show({ themeColor, fontStyle, globalFontSize, globalFontWeight }: Look) {
  applyThemeColor(typeof themeColor === 'string' ? themeColor : undefined)
  applyGlobalFont(globalFontSize, globalFontWeight)
  fontManager.applyFont(fontStyle || 'default')
}

/** Until the settings are here: the page would jump to the user's size and colours under their eyes. */
export function showLastLook(userId: string) {
  const { look } = lastLook.value
  if (look && lastLook.value.userId === userId) show(look)
}

export function showLook(look: Look, userId: string) {
  show(look)
  lastLook.save({ userId, look })
}

/** Whoever comes next sees the page as it is for everybody. */
export function forgetLook() {
  lastLook.clear()
  show({})
}
