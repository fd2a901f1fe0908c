import type { MouseEventHandler } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyAnimatedIcon } from '../../ui/icons/IconlyAnimatedIcon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { IconLook } from '../../ui/icons/iconStyle.ts'

interface CardIconProps extends IconLook {
  icon: string
  onClick?: MouseEventHandler<HTMLSpanElement>
}

const pins = ['lets-icons:pin', 'solar:bookmark-bold']

/** An icon of cards, their menus and comments, by the name that is used there. */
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

const flatIcons: Record<string, string> = {
  'akar-icons:comment': 'chat',
  'akar-icons:trash': 'trash',
  'basil:lightning-solid': 'lightning',
  'eva:archive-outline': 'archive',
  'fluent:more-vertical-16-regular': 'more',
  'hugeicons:ai-beautify': 'ai-flat',
  'ic:outline-share': 'share',
  'lucide:smile': 'message',
  'lucide:square-check': 'check',
  'majesticons:tag-line': 'tag',
  'material-symbols:close': 'close',
  'mdi:clock-edit-outline': 'clock',
  'mdi:circle-outline': 'circle',
  'mdi:note-search-outline': 'search',
  'mingcute:delete-2-line': 'trash',
  'mingcute:multiselect-line': 'copy',
  'prime:eye': 'eye',
  'prime:users': 'user',
  'ri:exchange-2-line': 'transfer',
  'solar:folder-check-bold': 'check',
  'solar:gallery-add-linear': 'image',
  'solar:global-linear': 'home',
  'solar:minus-circle-linear': 'home',
  'solar:notes-minimalistic-bold-duotone': 'document',
  'solar:refresh-circle-bold': 'refresh',
  'tabler:chevron-down': 'chevron-down',
  'tabler:chevron-up': 'chevron-up',
  'tabler:edit': 'edit',
  'tabler:x': 'close',
}

/** Maps the name of a card icon to that of its drawing. */
export const flatCardIcon = (icon: string): string =>
  (Object.hasOwn(flatIcons, icon) ? flatIcons[icon] : undefined) ?? 'info'
