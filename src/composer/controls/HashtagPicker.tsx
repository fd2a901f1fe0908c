import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Command, CommandInput } from '../../ui/controls/command/Command.tsx'
import { CommandEmpty, CommandItem, CommandList } from '../../ui/controls/command/CommandList.tsx'
import { firstMatches } from '../../ui/controls/fields/firstMatches.ts'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import type { EditorStore } from '../EditorStore.ts'

/** Inserts one of the user's tags at the caret. */
export const HashtagPicker = observer(function HashtagPicker({ store }: { store: EditorStore }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const searchField = useRef<HTMLInputElement>(null)
  const paths = RootStore.Get(QuenzoStore).tagList.value?.pathTags

  const choose = (path: string) => {
    setOpen(false)
    const { editorAdapter } = store
    if (!editorAdapter) return
    editorAdapter.insertValue(`#${path} `, true)
    store.onChange?.(editorAdapter.getValue(), editorAdapter.getSuggested())
  }
  return (
    <BackAwarePopover
      trigger={<IconButton icon="lucide:hash" containerSize={32} tooltip="insert-hashtag" />}
      isOpen={isOpen}
      onOpenChange={(isOpened) => {
        setOpen(isOpened)
        if (isOpened) setSearch('')
      }}
      side="bottom"
      align="start"
      className="w-[min(300px,100vw-24px)] p-0"
      aria-label={t('insert-hashtag')}
      // On touch screens, the keyboard would go on typing into the text that the list covers.
      initialFocus={searchField}
      // Back to the text instead of the trigger.
      finalFocus={() => {
        store.focus()
        return false
      }}
    >
      <Command shouldFilter={false}>
        <CommandInput
          ref={searchField}
          value={search}
          onValueChange={setSearch}
          aria-label={t('search-tags')}
          placeholder={t('search-tags')}
        />
        <CommandList>
          {paths && (
            <CommandEmpty className="text-balance">
              <p>{t('no-tag-found')}</p>
              <p>{t('type-tag-in-text')}</p>
            </CommandEmpty>
          )}
          {matchingTags(paths ?? [], search).map((path) => (
            <CommandItem key={path} value={path} onSelect={choose}>
              <bdi className="truncate">#{path}</bdi>
            </CommandItem>
          ))}
        </CommandList>
      </Command>
    </BackAwarePopover>
  )
})

/** Filters tags by a search, which may start with "#". */
export const matchingTags = (paths: readonly string[], search: string): readonly string[] =>
  firstMatches(paths, search.replace('#', ''))
