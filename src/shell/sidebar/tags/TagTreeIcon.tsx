import { EmojiImage } from '../../../markdown/elements/EmojiImage.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'

/** Tags store an icon name or an emoji. */
export function TagTreeIcon({ icon }: { icon: string }) {
  if (icon && !icon.includes(':')) return <EmojiImage emoji={icon} />
  return icon ? <Icon icon={icon} width={22} /> : <Icon icon="mingcute:hashtag-line" width={20} />
}
