import type { Theme } from '../../ui/controls/theme/theme.ts'

/** Themes of shared notes, with the colour scheme of controls, code and formulas. */
const shareThemes: Record<string, Theme> = {
  paper: 'light',
  garden: 'light',
  night: 'dark',
  editorial: 'light',
  newspaper: 'light',
  swiss: 'light',
  typewriter: 'light',
  pixel: 'dark',
}

/** Falls back to "paper": a newer service may send unknown themes. */
export function shareLook(name = 'paper'): { className: string; theme: Theme } {
  const known = name in shareThemes ? name : 'paper'
  return { className: `share-theme-${known}`, theme: shareThemes[known] ?? 'light' }
}
