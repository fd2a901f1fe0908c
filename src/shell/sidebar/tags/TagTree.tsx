import { focusManager } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { isForInputMethod } from '../../../platform/inputMethod.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { onTagsRefresh } from '../../../transport/event.ts'
import { othersInterval } from '../../../transport/notes/useNoteLists.ts'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { reloadTagList } from './reloadTagList.ts'
import { type TagMenuState, TagRows } from './TagRows.tsx'
import { filterTagTree } from './tagRows.ts'

/** Renders nothing for users without tags. */
export const TagTree = observer(function TagTree({ onItemClick }: { onItemClick?: () => void }) {
  const { t } = useTranslation()
  const { tagList } = RootStore.Get(QuenzoStore)
  const [menu, setMenu] = useState<TagMenuState>({ isOpen: false })
  const { header, isOpen, text, setText, setOpen } = useTagSearch(menu.isOpen)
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
              key === 'Escape' && !isForInputMethod(nativeEvent) && setOpen(false)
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
          onClick={() => setOpen(!isOpen)}
        />
      </div>
      {found.length === 0 && <p className="tag-none">{t('no-tag-found')}</p>}
      <TagRows
        tags={found}
        search={text.trim().toLowerCase()}
        menu={menu}
        onMenuChange={setMenu}
        onItemClick={onItemClick}
      />
    </section>
  )
})

/** Milliseconds. Clearing at once would move the rows before the click that closed the field reaches them. */
const clearingDelay = 220

/** A press elsewhere closes the field. What was found stays until that press is over, and the menu that it opened. */
function useTagSearch(isMenuOpen: boolean) {
  const header = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [isPressed, setPressed] = useState(false)
  const [text, setText] = useState('')

  const isNeeded = isOpen || isPressed || isMenuOpen
  useEffect(() => {
    if (isNeeded) return
    const timer = setTimeout(() => setText(''), clearingDelay)
    return () => clearTimeout(timer)
  }, [isNeeded])

  useEffect(() => {
    if (!isOpen) return
    const press = ({ target }: PointerEvent) => {
      if (!(target instanceof Node) || header.current?.contains(target)) return
      setPressed(true)
      setOpen(false)
    }
    document.addEventListener('pointerdown', press)
    return () => document.removeEventListener('pointerdown', press)
  }, [isOpen])

  useEffect(() => {
    if (!isPressed) return
    const release = () => setPressed(false)
    // A drag keeps the event from all later listeners.
    const options = { capture: true }
    window.addEventListener('pointerup', release, options)
    window.addEventListener('pointercancel', release, options)
    return () => {
      window.removeEventListener('pointerup', release, options)
      window.removeEventListener('pointercancel', release, options)
    }
  }, [isPressed])

  return { header, isOpen, text, setText, setOpen }
}
