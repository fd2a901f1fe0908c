import type { UserConfig } from '../../contracts/userConfig.ts'
import { fontManager } from '../fonts/fontManager.ts'
import { applyGlobalFont } from '../fonts/globalFont.ts'
import { lastSettings } from './lastSettings.ts'
import { primaryTextColour, themePalette } from './themePalette.ts'
import { updateAppTitle } from './updateAppTitle.ts'

/** The settings that every screen shows. */
export type Look = Pick<UserConfig, 'themeColor' | 'fontStyle' | 'globalFontSize' | 'globalFontWeight'>

export const lookOf = ({ themeColor, fontStyle, globalFontSize, globalFontWeight }: Look): Look => ({
  themeColor,
  fontStyle,
  globalFontSize,
  globalFontWeight,
})

function show({ themeColor, fontStyle, globalFontSize, globalFontWeight }: Look) {
  applyThemeColor(typeof themeColor === 'string' ? themeColor : undefined)
  applyGlobalFont(globalFontSize, globalFontWeight)
  fontManager.applyFont(fontStyle || 'default')
}

export function showLastLook(userId: string) {
  const { value } = lastSettings.look
  if (value.config && value.userId === userId) show(value.config)
}

export function showLook(look: Look, userId: string) {
  show(look)
  lastSettings.look.save({ userId, config: look })
}

/** Whoever comes next sees the page as it is for everybody. */
export function forgetLook() {
  for (const stored of Object.values(lastSettings)) stored.clear()
  show({})
  updateAppTitle(undefined)
}

const sheet = document.createElement('style')

/** Shows people's accent colour, or without one the client's own, in both themes: it holds when they switch. */
export function applyThemeColor(colour?: string) {
  const rules = (['dark', 'light'] as const).map((theme) => {
    const { primary, foreground } = themePalette(colour, theme)
    const text = primaryTextColour(colour, theme)
    return `:root.${theme} {
      --primary: ${primary};
      --primary-foreground: ${foreground};
      --primary-text: ${text};
      --focus: ${text};
    }`
  })
  sheet.textContent = rules.join('\n')
  document.head.append(sheet)
}
