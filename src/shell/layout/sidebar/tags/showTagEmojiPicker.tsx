import { DialogStore } from '../../../../stores/DialogStore.ts'
import { onDemand } from '../../../../ui/controls/onDemand.tsx'

const TagEmojiPicker = onDemand(async () => (await import('./picker/TagEmojiPicker.tsx')).TagEmojiPicker)

/** Offers emoji for a tag. */
export const showTagEmojiPicker = (onPick: (emoji: string) => Promise<unknown>) =>
  DialogStore.show({
    title: 'Emoji',
    content: (
      <TagEmojiPicker
        onPick={async (emoji) => {
          await onPick(emoji)
          DialogStore.close()
        }}
      />
    ),
  })
