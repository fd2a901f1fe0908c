import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { QuenzoStore } from '../../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../../stores/RootStore.ts'
import { useTranslation } from '../../../../texts/useTranslation.ts'
import { onTagsRefresh } from '../../../../transport/notes/tagsRefresh.ts'
import { IconButton } from '../../../../ui/controls/IconButton.tsx'
import { reloadTagList } from './reloadTagList.ts'
import { TagRows } from './TagRows.tsx'
import { filterTagTree } from './tagRows.ts'

/** The user's tags. Nothing until they have one. */
export const TagTree = observer(function TagTree({ onItemClick }: { onItemClick?: () => void }) {
  const { t } = useTranslation()
  const { tagList } = RootStore.Get(QuenzoStore)
  const { header, isOpen, text, setText, change } = useTagSearch()
  useEffect(() => {
    void reloadTagList()
    return onTagsRefresh(reloadTagList)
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
            // biome-ignore lint/a11y/noAutofocus: it opens because somebody wants to type
            autoFocus
            value={text}
            onChange={(event) => setText(event.target.value)}
            onKeyDown={({ key }) => key === 'Escape' && change(false)}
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

/** As long as the field takes to go: until then the tags stay where the closing press finds them. */
const clearingDelay = 220

/** The search of the tags: whether its field is open, and what stands in it. */
function useTagSearch() {
  const header = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [text, setText] = useState('')
  const clearing = useRef<ReturnType<typeof setTimeout>>(undefined)

  function change(open: boolean) {
    clearTimeout(clearing.current)
    setOpen(open)
    if (!open) clearing.current = setTimeout(() => setText(''), clearingDelay)
  }

  const onPress = useEffectEvent(({ target }: PointerEvent) => {
    if (isOpen && target instanceof Node && !header.current?.contains(target)) change(false)
  })
  useEffect(() => {
    const press = (event: PointerEvent) => onPress(event)
    document.addEventListener('pointerdown', press)
    return () => {
      document.removeEventListener('pointerdown', press)
      clearTimeout(clearing.current)
    }
  }, [])

  return { header, isOpen, text, setText, change }
}
