import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { extractHashtags } from '../../../contracts/tags/hashtags/hashtags.ts'
import { DialogStore } from '../../../stores/DialogStore.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useCloseDialog } from '../../../stores/useCloseDialog.ts'
import { translations } from '../../../texts/translations.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../controls/buttons/Button.tsx'
import { useAsyncAction } from '../../controls/buttons/useAsyncAction.ts'
import { SearchableSelect } from '../../controls/fields/SearchableSelect.tsx'
import { TextField } from '../../controls/fields/TextField.tsx'

interface TagRenameFormProps {
  defaultValue: string
  /** Resolves to false if the name was refused: it stays in the form then. */
  onSave: (name: string) => Promise<unknown>
  /** "select" offers the existing tags, and what is typed as a new one. */
  type?: 'input' | 'select'
}

export const showRenameTagDialog = (form: TagRenameFormProps) =>
  DialogStore.show({
    title: translations.t(form.type === 'select' ? 'add-tag' : 'update-tag-name'),
    content: <TagRenameForm {...form} />,
  })

export const TagRenameForm = observer(function TagRenameForm(props: TagRenameFormProps) {
  const { defaultValue, onSave, type = 'input' } = props
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [tagName, setTagName] = useState(defaultValue)
  const [isSaving, save] = useAsyncAction(async () => {
    if ((await onSave(tagName)) !== false) closeDialog()
  })
  const [typed, setTyped] = useState('')
  const paths = RootStore.Get(QuenzoStore).tagList.value?.pathTags ?? []
  const [newTag] = extractHashtags(`#${typed.trim()}`)

  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        void save()
      }}
    >
      {type === 'input' ? (
        <TextField
          aria-label={t('update-tag-name')}
          autoComplete="off"
          autoFocus
          value={tagName}
          onChange={(event) => setTagName(event.target.value)}
        />
      ) : (
        <SearchableSelect
          label={t('select-a-tag')}
          emptyText={t('no-tag-found')}
          items={newTag ? [...new Set([...paths, newTag.slice(1)])] : paths}
          onType={setTyped}
          value={tagName || null}
          onValueChange={(path) => setTagName(path ?? '')}
          textOf={(path) => path}
        />
      )}
      <Button type="submit" variant="primary" className="self-end" disabled={!tagName} isLoading={isSaving}>
        {t('save')}
      </Button>
    </form>
  )
})
