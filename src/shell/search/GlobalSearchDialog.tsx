import './search.css'
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { SearchedWords } from '../../editor/surface/caret/placeCaret.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useResourceFolders } from '../../resources/data/resourceFolders.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { formatShortcut, loadShortcuts } from '../../stores/frame/shortcuts.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { event } from '../../transport/event.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { DialogStandaloneStore } from '../../ui/overlays/dialogs/DialogStandaloneStore.tsx'
import { useDebouncedValue } from '../../ui/useDebouncedValue.ts'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import { focusPage } from '../layout/focusPage.ts'
import { AiSearchToggle } from './AiSearchToggle.tsx'
import { SearchHit } from './SearchHit.tsx'
import { SearchPreview } from './SearchPreview.tsx'
import { type SearchTab, SearchTabs } from './SearchTabs.tsx'
import { pathOfResult, type SearchResult, searchResultKey } from './searchResults.ts'
import { useAiSearchMode } from './useAiSearchMode.ts'
import { useSearchResults } from './useSearchResults.ts'

interface QueryProps {
  query: string
  onQueryChange: (query: string) => void
}

interface GlobalSearchDialogProps extends QueryProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** What had the focus before. */
  opener: RefObject<HTMLElement | null>
}

export function GlobalSearchDialog({ isOpen, onOpenChange, opener, ...search }: GlobalSearchDialogProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const hasOpenedPage = useRef(false)

  // The dialog itself would return the focus only after it has faded out, and what is typed until then would be lost.
  const returnFocus = useEffectEvent(() => {
    if (!hasOpenedPage.current) opener.current?.focus({ preventScroll: true })
  })
  useEffect(() => {
    if (!isOpen) return
    hasOpenedPage.current = false
    return () => returnFocus()
  }, [isOpen])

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
      finalFocus={() => {
        if (hasOpenedPage.current) focusPage()
        return false
      }}
    >
      {/* Unmounts with the dialog, which resets its state. */}
      <Search
        {...search}
        input={input}
        onOpen={() => {
          hasOpenedPage.current = true
          onOpenChange(false)
        }}
      />
    </BackAwareModal>
  )
}

interface SearchProps extends QueryProps {
  input: RefObject<HTMLInputElement | null>
  /** Called when a result opens. */
  onOpen: () => void
}

function Search({ input, query, onQueryChange, onOpen }: SearchProps) {
  const { t } = useTranslation()
  const [tab, setTab] = useState<SearchTab>('all')
  const [selectedKey, setSelectedKey] = useState('')
  const [menuKey, setMenuKey] = useState('')
  const [isComposing, setComposing] = useState(false)
  const aiSearch = useAiSearchMode()
  // What is found by its meaning need not have the words.
  const open = useOpenResult(aiSearch.isOn ? '' : query, onOpen)
  const isWide = useMediaQuery(wideScreen)
  const hint = t(aiSearch.isOn ? 'describe-what-you-want-to-find' : 'search')

  const searched = useDebouncedValue(query, 150)
  const { isActive, isLoading, hasFailed, refusal, results, hasMoreNotes, retry, loadMore } =
    useSearchResults(searched, tab, aiSearch.isOn)
  // Not yet if more has been typed: the letters before a Chinese word is chosen find nothing, but the word may.
  const isNothingFound = isActive && !isLoading && !hasFailed && results.length === 0 && query === searched
  // Until a Chinese word is complete, the field has its sound in Latin letters. Android phones compose all words.
  const isEmpty = useDelayedFlag(isNothingFound, isComposing ? 1500 : 0)
  const place = Math.max(
    0,
    results.findIndex((result) => searchResultKey(result) === selectedKey),
  )
  const current = results[place]

  /** Whether people have pressed Enter before the results were there. */
  const [isAwaited, setAwaited] = useState(false)
  const isAnswered = query === searched && !isLoading
  const openAwaited = useEffectEvent(() => {
    // Nobody asks to open what another tab of the search finds later.
    setAwaited(false)
    if (current) open(current)
  })
  useEffect(() => {
    if (isAwaited && isAnswered) openAwaited()
  }, [isAwaited, isAnswered])

  function onKeyDown(event: KeyboardEvent) {
    if (isForInputMethod(event.nativeEvent)) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (event.key === 'Tab' && !event.shiftKey && aiSearch.isAvailable) {
      event.preventDefault()
      aiSearch.toggle()
    } else if (step) {
      event.preventDefault()
      const next = results.at((place + step) % results.length)
      if (!next) return
      setSelectedKey(searchResultKey(next))
      document.getElementById(hitId(next))?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
    } else if (event.key === 'Enter') {
      event.preventDefault()
      // Notes may still come, above the files that are there already.
      const isChosen = query === searched && current && searchResultKey(current) === selectedKey
      if (current && (isAnswered || isChosen)) open(current)
      else setAwaited(true)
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
          aria-expanded={results.length > 0}
          aria-controls="search-hits"
          aria-activedescendant={current && hitId(current)}
          placeholder={isWide ? `${hint} · ${formatShortcut(loadShortcuts().globalSearch)}` : hint}
          value={query}
          onChange={({ target }) => {
            setAwaited(false)
            onQueryChange(target.value)
          }}
          onCompositionStart={() => setComposing(true)}
          onCompositionEnd={() => setComposing(false)}
          onKeyDown={onKeyDown}
        />
        {query !== '' && (
          <Button
            size="icon"
            variant="ghost"
            aria-label={t('clear')}
            onClick={() => {
              onQueryChange('')
              input.current?.focus()
            }}
          >
            <Icon icon="ph:x-bold" width={16} />
          </Button>
        )}
        {aiSearch.isAvailable && <AiSearchToggle isOn={aiSearch.isOn} onToggle={aiSearch.toggle} />}
      </div>
      {aiSearch.isOn && <p className="search-mode">{t('ai-search-description')}</p>}
      <div className="search-body">
        <div className="search-results">
          <SearchTabs current={tab} onChange={setTab} />
          <ScrollArea className="search-list" onBottom={loadMore}>
            {!isActive && <SearchHint isByMeaning={aiSearch.isOn} />}
            <LoadingEmptyState isLoading={isLoading} isEmpty={isEmpty} emptyMessage={t('no-results')} />
            {hasFailed && (
              <div className="search-hint" data-beside-results={results.length > 0 || undefined}>
                <p role="alert">{refusal ?? t('search-failed')}</p>
                {!refusal && (
                  <Button size="sm" onClick={retry}>
                    {t('retry')}
                  </Button>
                )}
              </div>
            )}
            {/* Owns the options without containing them: each lies beside a button, which no listbox may contain. */}
            <div
              id="search-hits"
              role="listbox"
              aria-label={t('search-results')}
              aria-owns={results.map(hitId).join(' ')}
            />
            {results.map((result) => {
              const key = searchResultKey(result)
              return (
                <SearchHit
                  key={key}
                  id={hitId(result)}
                  field={input}
                  result={result}
                  query={searched}
                  isCurrent={result === current}
                  onSelect={() => setSelectedKey(key)}
                  onOpen={() => open(result)}
                  isMenuOpen={menuKey === key}
                  onMenuOpenChange={(isMenuOpen) => setMenuKey(isMenuOpen ? key : '')}
                />
              )
            })}
            {hasMoreNotes && (
              <p className="search-hint" data-beside-results>
                {t('more-notes-match')}
              </p>
            )}
          </ScrollArea>
        </div>
        <SearchPreview item={current} query={searched} aiSearch={aiSearch.isOn} />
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

const hitId = (result: SearchResult) => `search-hit-${searchResultKey(result)}`

function SearchHint({ isByMeaning }: { isByMeaning: boolean }) {
  const { t } = useTranslation()
  return (
    <div className="search-hint">
      <Icon
        icon={isByMeaning ? 'solar:magic-stick-3-linear' : 'solar:minimalistic-magnifer-linear'}
        width={44}
      />
      <p className="font-semibold text-foreground">
        {t(isByMeaning ? 'describe-remembered-content' : 'search-all-content')}
      </p>
      <p>{t(isByMeaning ? 'ai-search-example' : 'search-all-content-description')}</p>
    </div>
  )
}

/** Closes everything that would cover the result's page. */
function useOpenResult(words: string, onOpen: () => void) {
  const navigate = usePageNavigate()
  const { data: folders = [] } = useResourceFolders()
  const { data: contributions = [] } = useAppContributions('sidebar')
  return (result: SearchResult) => {
    onOpen()
    for (const dialog of [RootStore.Get(DialogStandaloneStore), RootStore.Get(DialogStore)]) {
      // One may open another as it closes.
      while (dialog.isOpen) dialog.close()
    }
    event.emit('search-hit:open')
    RootStore.Get(QuenzoStore).fullscreenEditorNoteId = null
    const searched: SearchedWords | undefined = words ? { words, time: Date.now() } : undefined
    void navigate(pathOfResult(result, { folders, contributions }), { state: { searched } })
  }
}
