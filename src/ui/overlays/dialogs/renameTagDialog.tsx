import { Autocomplete } from '@base-ui/react/autocomplete'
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
import { firstMatches } from '../../controls/fields/firstMatches.ts'
import { MatchingOptions } from '../../controls/fields/SearchableSelect.tsx'
import { TextField } from '../../controls/fields/TextField.tsx'

interface TagRenameFormProps {
  defaultValue: string
  /** Resolves to false if the name was refused: it stays in the form then. */
  onSave: (name: string) => Promise<unknown>
  /** "select" offers the existing tags, and takes new ones. */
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
  const [typed, setTyped] = useState(defaultValue)
  // Phone keyboards add a blank behind the word that they suggest.
  const name = typed.trim().replace(/^#/, '')
  const tagName = type === 'input' || isTagPath(name) ? name : ''
  const [isSaving, save] = useAsyncAction(async () => {
    if ((await onSave(tagName)) !== false) closeDialog()
  })
  const paths = RootStore.Get(QuenzoStore).tagList.value?.pathTags ?? []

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
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
      ) : (
        <Autocomplete.Root
          items={firstMatches(paths, typed.replace('#', '')).map((path) => `#${path}`)}
          mode="none"
          value={typed}
          onValueChange={setTyped}
          openOnInputClick
        >
          <Autocomplete.Input render={<TextField label={t('select-a-tag')} />} />
          <MatchingOptions
            textOf={(tag: string) => tag}
            emptyText={!tagName && t(typed.trim() ? 'tag-name-refused' : 'no-tag-found')}
          />
        </Autocomplete.Root>
      )}
      <Button type="submit" variant="primary" className="self-end" disabled={!tagName} isLoading={isSaving}>
        {t('save')}
      </Button>
    </form>
  )
})

const isTagPath = (path: string) => extractHashtags(`#${path}`)[0] === `#${path}`
