import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { pageAt } from '../../screens/pages.tsx'
import { isDialogKeptOpen } from '../../stores/DialogStore.ts'
import { loadShortcuts, matchShortcut } from '../../stores/frame/shortcuts.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { stripFilterParams } from '../listTools/stripFilterParams.ts'

const GlobalSearchDialog = onDemand(async () => (await import('./GlobalSearchDialog.tsx')).GlobalSearchDialog)
const NoteFilterPopover = onDemand(
  async () => (await import('../listTools/NoteFilterPopover.tsx')).NoteFilterPopover,
)

interface HeaderSearchBarProps {
  /** Shows the search pill with the filter. Phones have other ways to both. */
  isPc: boolean
}

const focus = (field: HTMLInputElement | null) => field?.focus()

/** Hosts the global search, which opens by shortcut, by event and from the search pill. */
export const HeaderSearchBar = observer(function HeaderSearchBar({ isPc }: HeaderSearchBarProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [query, setQuery] = useState('')
  const opener = useRef<HTMLElement>(null)

  const open = useEffectEvent(() => {
    // A hit closes all dialogs.
    if (isOpen || isDialogKeptOpen()) return
    // These would cover the search, which takes the letters.
    if (overlayBackManager.isCovered || RootStore.Get(DialogStandaloneStore).isOpen) return
    const { activeElement } = document
    opener.current = activeElement instanceof HTMLElement ? activeElement : null
    setQuery('')
    setOpen(true)
  })
  useEffect(() => {
    const listen = () => open()
    const onKeyDown = (press: KeyboardEvent) => {
      if (!matchShortcut(press, loadShortcuts().globalSearch)) return
      press.preventDefault()
      event.emit('open-global-search')
    }
    event.on('open-global-search', listen)
    window.addEventListener('keydown', onKeyDown)
    return () => {
      event.off('open-global-search', listen)
      window.removeEventListener('keydown', onKeyDown)
    }
  }, [])

  function changeOpen(next: boolean) {
    setOpen(next)
    // If its code is missing, the dialog can't return the focus.
    if (!GlobalSearchDialog.isLoaded()) opener.current?.focus()
  }

  const isFeedReady = useFeedReady()
  return (
    <>
      {isPc && <SearchPill />}
      {/* Takes the first letters, which would go to a note or an App until the dialog has loaded and has the focus. */}
      {isOpen && (
        <input
          ref={focus}
          className="sr-only"
          aria-label={t('search')}
          value={query}
          onChange={({ target }) => setQuery(target.value)}
        />
      )}
      {(isFeedReady || isOpen) && (
        <GlobalSearchDialog
          isOpen={isOpen}
          onOpenChange={changeOpen}
          query={query}
          onQueryChange={setQuery}
          opener={opener}
        />
      )}
    </>
  )
})

const SearchPill = observer(function SearchPill() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const navigate = usePageNavigate()
  const isFeedReady = useFeedReady()
  const store = RootStore.Get(QuenzoStore)
  const { searchText } = store

  function clear() {
    store.searchText = ''
    void navigate(pathname + stripFilterParams(search))
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }

  return (
    <div className="search-pill">
      <button type="button" onClick={() => event.emit('open-global-search')}>
        <Icon icon="lets-icons:search" width={16} />
        {searchText ? <span className="search-pill-text">{searchText}</span> : t('search')}
      </button>
      {searchText && (
        <button type="button" aria-label={t('clear')} onClick={clear}>
          <Icon icon="ph:x-bold" width={14} />
        </button>
      )}
      {isFeedReady && pageAt(pathname)?.hasListTools && <NoteFilterPopover embedded />}
    </div>
  )
})
