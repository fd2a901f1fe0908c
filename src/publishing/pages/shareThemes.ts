import type { Theme } from '../../ui/controls/theme/theme.ts'

/** The looks of shared notes, with the theme that controls, code and formulas take in them. */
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

/** The look that the service names, or "paper" for one that this version does not know. */
export function shareLook(name = 'paper'): { className: string; theme: Theme } {
  const known = name in shareThemes ? name : 'paper'
  return { className: `share-theme-${known}`, theme: shareThemes[known] ?? 'light' }
}
