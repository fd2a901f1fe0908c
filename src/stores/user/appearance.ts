import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { applyGlobalFont } from '../fonts/globalFont.ts'
import { updateAppTitle } from './appTitle.ts'
import { lastSettings } from './lastSettings.ts'
import { primaryTextColour, themePalette } from './themePalette.ts'

/** The settings that affect every screen. */
export type Appearance = Pick<UserConfig, 'themeColor' | 'fontStyle' | 'globalFontSize' | 'globalFontWeight'>

export const appearanceOf = ({
  themeColor,
  fontStyle,
  globalFontSize,
  globalFontWeight,
}: Appearance): Appearance => ({ themeColor, fontStyle, globalFontSize, globalFontWeight })

/** Applies the settings, and stores them for the next visit. */
export function applyAppearance(appearance: Appearance, userId: string) {
  apply(appearance)
  lastSettings.appearance.save({ userId, config: appearance })
}

export function applyLastAppearance(userId: string) {
  const { value } = lastSettings.appearance
  if (value.config && value.userId === userId) apply(value.config)
}

/** Restores the defaults, so that the next user does not see the settings of the last one. */
export function resetAppearance() {
  for (const stored of Object.values(lastSettings)) stored.clear()
  apply({})
  updateAppTitle(undefined)
}

function apply({ themeColor, fontStyle, globalFontSize, globalFontWeight }: Appearance) {
  applyThemeColor(typeof themeColor === 'string' ? themeColor : undefined)
  applyGlobalFont(globalFontSize, globalFontWeight)
  applyFont(fontStyle || 'default')
}

let font = 'default'

/** Most people keep the default font, and their first notes don't wait for the code of the others. */
function applyFont(name: string) {
  if (name === font) return
  font = name
  // By then, another one may have been chosen.
  void keepTrying(() => import('../fonts/fontManager.ts')).then(({ fontManager }) =>
    fontManager.applyFont(font),
  )
}

const sheet = document.createElement('style')

/** Sets the accent colour, or the default one, for both themes, so that it is right after switching between them. */
export function applyThemeColor(colour?: string) {
  const rules = (['dark', 'light'] as const).map((theme) => {
    const { primary, foreground } = themePalette(colour, theme)
    const text = primaryTextColour(colour, theme)
    // The first look of the walk has a theme class of its own, whose tokens would hide those of the page.
    return `:root.${theme}, .${theme}[data-walk-skin="memory"] {
      --primary: ${primary};
      --primary-foreground: ${foreground};
      --primary-text: ${text};
      --focus: ${text};
    }`
  })
  sheet.textContent = rules.join('\n')
  document.head.append(sheet)
}
