import type { DialogOptions, DialogSize } from '../../../stores/DialogStore.ts'

/** How much of an iPad's screen each size takes. */
const shares: Record<DialogSize, number> = {
  xs: 1 / 4,
  sm: 1 / 3,
  md: 1 / 2,
  lg: 2 / 3,
  xl: 3 / 4,
  '2xl': 4 / 5,
  '3xl': 5 / 6,
  '4xl': 11 / 12,
  '5xl': 1,
  full: 1,
}

export const slideUpWidth = (size: DialogSize = 'full') => `calc(min(100vw, 1536px) * ${shares[size]})`

/** On an iPhone dialogs lie at the lower edge, where thumbs are, unless a keyboard is about to rise there. */
export function slideUpPlacement(
  { placement = 'auto', instantEnter = false }: Pick<DialogOptions, 'placement' | 'instantEnter'>,
  isWide: boolean,
) {
  if (isWide || (placement === 'center' && !instantEnter)) return 'center'
  return instantEnter || placement.startsWith('top') ? 'top' : 'bottom'
}
