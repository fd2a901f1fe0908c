import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import type { WalkSkin } from './walkSkins.ts'

/** Attributes that give an element the colours and typefaces of a skin. */
export function useSkinLook(skin: WalkSkin) {
  const { pageTheme } = useTheme()
  return { className: skin.theme ?? pageTheme, 'data-walk-skin': skin.id }
}
