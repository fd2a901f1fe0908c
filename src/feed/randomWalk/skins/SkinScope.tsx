import './skins.css'
import type { ComponentProps } from 'react'
import { classes } from '../../../ui/controls/classes.ts'
import { ThemeScope } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { useSkinLook } from './useSkinLook.ts'
import type { WalkSkin } from './walkSkins.ts'

interface SkinScopeProps extends ComponentProps<'div'> {
  skin: WalkSkin
}

/** An element that is dressed in a skin, with everything in it: text, controls, code and diagrams. */
export function SkinScope({ skin, className, ...rest }: SkinScopeProps) {
  const look = useSkinLook(skin)
  return (
    <ThemeScope theme={look.className} palette={skin.theme ? skin.id : look.className}>
      <div {...rest} {...look} className={classes(look.className, className)} />
    </ThemeScope>
  )
}
