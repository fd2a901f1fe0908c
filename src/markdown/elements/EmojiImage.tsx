import './emojiImage.css'
import { useState } from 'react'
import { emojiToUnified, fluentEmojiUrl, twitterEmojiUrl } from '../../transport/emojiPictures.ts'

interface EmojiImageProps {
  emoji: string
  /** Pixels. */
  size?: number
}

/** Falls back to the character where no picture loads. */
export function EmojiImage({ emoji, size = 22 }: EmojiImageProps) {
  const [failed, setFailed] = useState<string[]>([])
  const code = emojiToUnified(emoji)
  const picture = [fluentEmojiUrl(code), twitterEmojiUrl(code)].find((url) => url && !failed.includes(url))
  if (!picture) {
    return (
      <span className="emoji" style={{ width: size, fontSize: size * 0.82 }}>
        {emoji}
      </span>
    )
  }
  return (
    <img
      src={picture}
      alt={emoji}
      width={size}
      height={size}
      loading="lazy"
      draggable={false}
      className="shrink-0"
      onError={() => setFailed([...failed, picture])}
    />
  )
}
