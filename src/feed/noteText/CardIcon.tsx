import type { MouseEventHandler } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyAnimatedIcon } from '../../ui/icons/IconlyAnimatedIcon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { IconLook } from '../../ui/icons/iconStyle.ts'
import { flatCardIcon } from './flatCardIcon.ts'

interface CardIconProps extends IconLook {
  icon: string
  onClick?: MouseEventHandler<HTMLSpanElement>
}

const pins = ['lets-icons:pin', 'solar:bookmark-bold']

/** The icons of cards, their menus and comments, by the names that those have for them. */
export function CardIcon({ icon, width = 24, height = width, className, ...rest }: CardIconProps) {
  if (icon === 'mingcute:rss-2-fill') {
    return (
      <span aria-hidden="true" className={className} style={rest.style} onClick={rest.onClick}>
        RSS
      </span>
    )
  }
  const look = { ...rest, width, height, sourceIcon: icon, className: classes('text-current', className) }
  return pins.includes(icon) ? (
    <IconlyAnimatedIcon
      {...look}
      name="actions/pushpin"
      trigger="click"
      fallback={<IconlyFlatIcon name="pin" width="100%" />}
    />
  ) : (
    <IconlyFlatIcon {...look} name={flatCardIcon(icon)} animate trigger="click" />
  )
}
