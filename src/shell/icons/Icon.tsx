import type { MouseEventHandler } from 'react'
import { classifyIconName } from './classifyIconName.ts'
import { flatIconNames } from './flatIconNames.ts'
import { IconlyFlatIcon } from './IconlyFlatIcon.tsx'
import type { IconLook } from './iconStyle.ts'
import { brandIconIds } from './iconTables.ts'

export interface IconProps extends IconLook {
  /** An id of any icon collection ("tabler:trash"), a plain word ("language") or a brand's id. */
  icon: string
  onClick?: MouseEventHandler<HTMLSpanElement>
  /** What makes the icon move: a click on its control, or the pointer over it. */
  animationTrigger?: 'click' | 'hover'
}

export function Icon({ icon, animationTrigger = 'click', width = 24, height = width, ...rest }: IconProps) {
  if (!icon) return null
  const key = classifyIconName(icon)
  const chevron = /(?:chevron|caret)-(left|right|up|down)/.exec(icon)?.[1]
  const name = chevron ? `chevron-${chevron}` : (brandIconIds.get(icon) ?? flatIconNames[key])
  return (
    <IconlyFlatIcon
      {...rest}
      name={name}
      animate={!brandIconIds.has(icon) && key !== 'add' && key !== 'more'}
      trigger={animationTrigger}
      sourceIcon={icon}
      width={width}
      height={height}
    />
  )
}
