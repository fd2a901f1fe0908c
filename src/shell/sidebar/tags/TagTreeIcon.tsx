import { EmojiImage } from '../../../markdown/elements/EmojiImage.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'

interface TagTreeIconProps {
  icon: string
  /** In pixels. */
  size?: number
}

/** Tags store the name of an icon, an emoji, or neither. */
export function TagTreeIcon({ icon, size = 22 }: TagTreeIconProps) {
  if (!icon) return <Icon icon="mingcute:hashtag-line" width={20} />
  return icon.includes(':') ? <Icon icon={icon} width={size} /> : <EmojiImage emoji={icon} size={size} />
}
