import { useEffect, useRef } from 'react'
import { isForInputMethod } from '../platform/inputMethod.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { IconButton } from '../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../ui/icons/Icon.tsx'
import type { SettingsSearch } from './settingsFrame.ts'

export function SettingsSearchField({ query, setQuery, openFirst }: SettingsSearch) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  useEffect(() => {
    const focus = (event: KeyboardEvent) => {
      if (
        event.key.toLowerCase() !== 'f' ||
        !(event.ctrlKey || event.metaKey) ||
        event.altKey ||
        event.shiftKey
      )
        return
      event.preventDefault()
      input.current?.focus()
      input.current?.select()
    }
    window.addEventListener('keydown', focus)
    return () => window.removeEventListener('keydown', focus)
  }, [])
  return (
    <div className="field settings-search">
      <div className="field-frame">
        <Icon icon="tabler:search" width={16} className="ms-3 shrink-0 text-muted" />
        <input
          ref={input}
          type="text"
          value={query}
          aria-label={t('search-settings')}
          placeholder={t('search-settings')}
          onChange={({ target }) => setQuery(target.value)}
          onKeyDown={(event) => {
            if (event.key === 'Enter' && !isForInputMethod(event.nativeEvent)) openFirst()
          }}
        />
        {query && (
          <IconButton
            tooltip="clear"
            icon="tabler:x"
            size={14}
            containerSize={32}
            onClick={() => {
              setQuery('')
              input.current?.focus()
            }}
          />
        )}
      </div>
    </div>
  )
}
