import { useEffect, useState } from 'react'
import type { allEmoji } from '../../../ui/emoji/emojiData.ts'

let loaded: typeof allEmoji | undefined

/** Nothing until the emoji are there: they are many, and load with the first field for one. */
export function useAllEmoji() {
  const [emoji, setEmoji] = useState(loaded)
  useEffect(() => {
    import('../../../ui/emoji/emojiData.ts').then(
      (data) => {
        loaded = data.allEmoji
        setEmoji(loaded)
      },
      (error) => console.error('No emoji can be offered:', error),
    )
  }, [])
  return emoji
}
