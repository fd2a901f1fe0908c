import { DialogStore } from '../../../../stores/DialogStore.ts'
import { translations } from '../../../../texts/translations.ts'
import { TagRenameForm, type TagRenameFormProps } from './TagRenameForm.tsx'

/** Asks for the new name of a tag. */
export const showRenameTagDialog = (form: TagRenameFormProps) =>
  DialogStore.show({ title: translations.t('update-tag-name'), content: <TagRenameForm {...form} /> })
