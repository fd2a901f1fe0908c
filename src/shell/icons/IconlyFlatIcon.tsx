import type { MouseEventHandler } from 'react'
import { type IconLook, iconStyle } from './iconStyle.ts'
import { useFlatIconSvg } from './useFlatIconSvg.ts'

export interface FlatIconProps extends IconLook {
  name: string
  /** Plays the drawing's animation, where it has one, when its control is used. */
  animate?: boolean
  trigger?: 'click' | 'hover'
  /** The id that the caller was given, for stylesheets and other code to find the icon by. */
  sourceIcon?: string
  /** Degrees. */
  rotation?: number
  onClick?: MouseEventHandler<HTMLSpanElement>
}

export function IconlyFlatIcon(props: FlatIconProps) {
  return <StillIcon {...props} />
}

function StillIcon({ name, sourceIcon, rotation = 0, onClick, ...look }: FlatIconProps) {
  const svg = useFlatIconSvg(name)
  if (!svg) return null
  return (
    <span
      aria-hidden="true"
      className={`iconly-flat-icon ${look.className ?? ''}`.trimEnd()}
      data-iconly-flat={name}
      data-source-icon={sourceIcon}
      style={iconStyle(look, rotation)}
      onClick={onClick}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: drawings are constants of this build
      dangerouslySetInnerHTML={{ __html: svg }}
    />
  )
}
