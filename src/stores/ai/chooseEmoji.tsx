import { when } from 'mobx'
import { AutoEmojiDialog } from '../../screens/suggestions.ts'
import { translations } from '../../texts/translations.ts'
import { DialogStore, isDialogOpen } from '../DialogStore.ts'
import { RootStore } from '../RootStore.ts'
import { errorMessage } from '../state/CallState.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { handleUnauthorized } from '../user/handleUnauthorized.ts'

interface EmojiChoice {
  suggest: () => Promise<string[]>
  save: (emoji: string) => Promise<unknown>
}

/** Lets people choose from suggested emoji. */
export async function chooseEmoji({ suggest, save }: EmojiChoice): Promise<string[]> {
  const open = DialogStore.opener()
  const emojis = await whileThinking(async () => {
    const [found] = await Promise.all([suggest(), AutoEmojiDialog.preload()])
    if (found.length === 0) throw new Error(translations.t('operation-failed'))
    return found
  })
  if (!emojis) return []
  void open({
    size: 'xl',
    title: translations.t('ai-emoji'),
    content: (
      <AutoEmojiDialog
        emojis={emojis}
        // An empty one would take away the icon that the tag has.
        onSelect={async (emoji) => emoji && save(emoji)}
      />
    ),
  })
  return emojis
}

/**
 * Shows a message while a model answers, and another one if it fails: then resolves to undefined. The dialog with the answer
 * waits while people write, and the message until then, but not above another dialog, whose buttons it would cover.
 */
export async function whileThinking<Result>(ask: () => Promise<Result>): Promise<Result | undefined> {
  const toasts = RootStore.Get(ToastPlugin)
  const id = toasts.loading(translations.t('thinking'))
  const end = () => toasts.remove(id)
  try {
    const answer = await ask()
    void when(isDialogOpen).then(end)
    return answer
  } catch (error) {
    end()
    if (!handleUnauthorized(error)) toasts.error(errorMessage(error))
    return undefined
  }
}
