import { focusManager } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { onTagsRefresh } from '../../../transport/event.ts'
import { othersInterval } from '../../../transport/notes/useNoteLists.ts'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { reloadTagList } from './reloadTagList.ts'
import { TagRows } from './TagRows.tsx'
import { filterTagTree } from './tagRows.ts'

/** Renders nothing for users without tags. */
export const TagTree = observer(function TagTree({ onItemClick }: { onItemClick?: () => void }) {
  const { t } = useTranslation()
  const { tagList } = RootStore.Get(QuenzoStore)
  const { header, isOpen, text, setText, change } = useTagSearch()
  useEffect(() => {
    void reloadTagList()
    return onTagsRefresh(reloadTagList)
  }, [])
  // A tag that was renamed in another window would lead to an empty list.
  useEffect(() => focusManager.subscribe((isShown) => void (isShown && reloadTagList())), [])
  // Notes from another device show up in the list without a change of windows, and their tags must do so too.
  useEffect(() => {
    const timer = setInterval(() => void (focusManager.isFocused() && reloadTagList()), othersInterval)
    return () => clearInterval(timer)
  }, [])

  const tags = tagList.value?.listTags ?? []
  if (tags.length === 0) return null
  const found = filterTagTree(tags, text)
  return (
    <section className="tag-tree" aria-label={t('total-tags')}>
      <div ref={header} className="tag-head">
        {isOpen ? (
          <input
            type="text"
            enterKeyHint="search"
            className="tag-search"
            aria-label={t('search-tags')}
            placeholder={t('search-tags')}
            autoComplete="off"
            // biome-ignore lint/a11y/noAutofocus: the field opens on request
            autoFocus
            value={text}
            onChange={(event) => setText(event.target.value)}
            onKeyDown={({ key, nativeEvent }) =>
              key === 'Escape' && !isForInputMethod(nativeEvent) && change(false)
            }
          />
        ) : (
          <h2 className="tag-title">{t('total-tags')}</h2>
        )}
        <IconButton
          tooltip="search-tags"
          icon="tabler:search"
          size={16}
          containerSize={32}
          classNames={{ base: 'text-muted' }}
          aria-expanded={isOpen}
          onClick={() => change(!isOpen)}
        />
      </div>
      {found.length === 0 && <p className="tag-none">{t('no-tag-found')}</p>}
      <TagRows
        key={text.trim().toLowerCase()}
        tags={found}
        isSearch={text.trim() !== ''}
        onItemClick={onItemClick}
      />
    </section>
  )
})

/** Milliseconds. Clearing at once would move the rows before the click that closed the field reaches them. */
const clearingDelay = 220

function useTagSearch() {
  const header = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [text, setText] = useState('')
  const clearTimer = useRef<ReturnType<typeof setTimeout>>(undefined)

  function change(open: boolean) {
    clearTimeout(clearTimer.current)
    setOpen(open)
    if (!open) clearTimer.current = setTimeout(() => setText(''), clearingDelay)
  }

  const onPress = useEffectEvent(({ target }: PointerEvent) => {
    if (isOpen && target instanceof Node && !header.current?.contains(target)) change(false)
  })
  useEffect(() => {
    const press = (event: PointerEvent) => onPress(event)
    document.addEventListener('pointerdown', press)
    return () => {
      document.removeEventListener('pointerdown', press)
      clearTimeout(clearTimer.current)
    }
  }, [])

  return { header, isOpen, text, setText, change }
}
