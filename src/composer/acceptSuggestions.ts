import { translations } from '../texts/translations.ts'
import { askToConfirm } from '../ui/overlays/dialogs/askToConfirm.tsx'
import type { EditorAdapter } from './createEditorAdapter.ts'

/**
 * Accepts the open suggestions of a text that is about to be sent, as Markdown can't hold them. Asks first: the words that they
 * remove are gone then. Resolves to false if the writer goes back to the text.
 */
export async function acceptSuggestions(editor: EditorAdapter | null): Promise<boolean> {
  if (!editor?.getSuggested()) return true
  const { t } = translations
  const isAccepted = await askToConfirm({
    title: t('open-suggestions'),
    content: t('accept-suggestions-question'),
    action: t('accept-all'),
    variant: 'primary',
  })
  if (isAccepted) editor.acceptSuggestions()
  return isAccepted
}
