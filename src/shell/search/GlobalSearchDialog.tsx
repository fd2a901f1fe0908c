import './search.css'
import { type KeyboardEvent, useRef, useState } from 'react'
import type { Note, NoteKind } from '../../contracts/note.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { useDebouncedValue } from '../../ui/useDebouncedValue.ts'
import { formatShortcut, loadShortcuts } from '../shortcuts.ts'
import { SearchHit } from './SearchHit.tsx'
import { SearchPreview } from './SearchPreview.tsx'
import { useNoteSearch } from './useNoteSearch.ts'

interface GlobalSearchDialogProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

export function GlobalSearchDialog({ isOpen, onOpenChange }: GlobalSearchDialogProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  return (
    <BackAwareModal
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      placement="center"
      backdrop="blur"
      hideCloseButton
      className="search-dialog"
      aria-label={t('global-search')}
      initialFocus={input}
    >
      {/* Unmounts with the dialog, so that every opening starts afresh. */}
      <Search input={input} onClose={() => onOpenChange(false)} />
    </BackAwareModal>
  )
}

const tabs = [
  { key: 'all', label: 'all', icon: 'solar:widget-5-linear', type: undefined },
  { key: 'QUENZ', label: 'quenzo', icon: 'solar:bolt-linear', type: 'QUENZ' },
  { key: 'NOTE', label: 'note', icon: 'solar:document-text-linear', type: 'NOTE' },
] satisfies { key: string; label: string; icon: string; type: NoteKind | undefined }[]

interface SearchProps {
  input: React.RefObject<HTMLInputElement | null>
  onClose: () => void
}

function Search({ input, onClose }: SearchProps) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const [tab, setTab] = useState<string>('all')
  const [selectedId, setSelectedId] = useState('')
  const [menuId, setMenuId] = useState('')
  const openNote = useOpenNote(onClose)

  const searched = useDebouncedValue(query, 150)
  const search = useNoteSearch(searched, { type: tabs.find(({ key }) => key === tab)?.type, limit: 50 })
  const isActive = searched.trim() !== ''
  const isLoading = isActive && search.isFetching
  const hasFailed = isActive && !isLoading && (search.isError || search.isPaused)
  // The previous results stay cached as placeholder, but must not appear under the new query.
  const hits = isActive && !search.isPlaceholderData ? (search.data ?? []) : []
  const place = Math.max(
    0,
    hits.findIndex(({ id }) => id === selectedId),
  )
  const current = hits[place]

  function onKeyDown(event: KeyboardEvent) {
    if (isForInputMethod(event.nativeEvent)) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (step) {
      event.preventDefault()
      const next = hits.at((place + step) % hits.length)
      if (!next) return
      setSelectedId(next.id)
      document.getElementById(hitId(next))?.scrollIntoView({ block: 'nearest' })
    } else if (event.key === 'Enter' && current) {
      event.preventDefault()
      if (query === searched) openNote(current)
    }
  }

  return (
    <>
      <div className="search-head">
        <Icon icon="lets-icons:search" width={20} className="text-muted" />
        <input
          ref={input}
          type="text"
          role="combobox"
          enterKeyHint="search"
          autoComplete="off"
          aria-label={t('global-search')}
          aria-expanded={hits.length > 0}
          aria-controls="search-hits"
          aria-activedescendant={current && hitId(current)}
          placeholder={`${t('search')} · ${formatShortcut(loadShortcuts().globalSearch)}`}
          value={query}
          onChange={({ target }) => setQuery(target.value)}
          onKeyDown={onKeyDown}
        />
        {query !== '' && (
          <Button
            size="icon"
            variant="ghost"
            aria-label={t('clear')}
            onClick={() => {
              setQuery('')
              input.current?.focus()
            }}
          >
            <Icon icon="ph:x-bold" width={16} />
          </Button>
        )}
      </div>
      <div className="search-body">
        <div className="search-results">
          <div className="search-tabs" role="tablist" aria-label={t('global-search')}>
            {tabs.map((one) => (
              <button
                key={one.key}
                type="button"
                role="tab"
                aria-selected={one.key === tab}
                onClick={() => setTab(one.key)}
              >
                <Icon icon={one.icon} width={16} />
                {t(one.label)}
              </button>
            ))}
          </div>
          <div className="search-list">
            {!isActive && <SearchHint />}
            <LoadingEmptyState
              isLoading={isLoading}
              isEmpty={isActive && !isLoading && !hasFailed && hits.length === 0}
            />
            {hasFailed && (
              <div className="search-hint">
                <p role="alert">{t('search-failed')}</p>
                <Button size="sm" onClick={() => void search.refetch()}>
                  {t('retry')}
                </Button>
              </div>
            )}
            <div id="search-hits" role="listbox" aria-label={t('search-results')}>
              {hits.map((note) => (
                <SearchHit
                  key={note.id}
                  id={hitId(note)}
                  note={note}
                  query={query}
                  isCurrent={note === current}
                  onSelect={() => setSelectedId(note.id)}
                  onOpen={() => openNote(note)}
                  isMenuOpen={menuId === note.id}
                  onMenuOpenChange={(isMenuOpen) => setMenuId(isMenuOpen ? note.id : '')}
                />
              ))}
            </div>
          </div>
        </div>
        <SearchPreview note={current} />
      </div>
      <div className="search-foot">
        <span>
          <kbd>↑↓</kbd> {t('switch')}
        </span>
        <span>
          <kbd>↵</kbd> {t('open')}
        </span>
        <span>
          <kbd>Esc</kbd> {t('exit')}
        </span>
      </div>
    </>
  )
}

const hitId = ({ id }: Note) => `search-hit-${id}`

function SearchHint() {
  const { t } = useTranslation()
  return (
    <div className="search-hint">
      <Icon icon="solar:minimalistic-magnifer-linear" width={44} />
      <p className="font-semibold text-foreground">{t('search-all-content')}</p>
      <p>{t('search-all-content-description')}</p>
    </div>
  )
}

/** Closes everything that would cover the note's page. */
function useOpenNote(onClose: () => void) {
  const navigate = usePageNavigate()
  return ({ id }: Note) => {
    onClose()
    for (const dialog of [RootStore.Get(DialogStandaloneStore), RootStore.Get(DialogStore)]) {
      if (dialog.isOpen) dialog.close()
    }
    RootStore.Get(QuenzoStore).fullscreenEditorNoteId = null
    void navigate(`/detail?id=${encodeURIComponent(id)}`)
  }
}
