import { useEffect, useRef } from 'react'
import { isForInputMethod } from '../platform/inputMethod.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { IconButton } from '../ui/controls/buttons/IconButton.tsx'
import { TextField } from '../ui/controls/fields/TextField.tsx'
import { Icon } from '../ui/icons/Icon.tsx'
import type { SettingsSearch } from './settingsFrame.ts'

const isFind = ({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) =>
  key.toLowerCase() === 'f' && (ctrlKey || metaKey) && !altKey && !shiftKey

export function SettingsSearchField({ query, setQuery, openFirst }: SettingsSearch) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  useEffect(() => {
    const focus = (event: KeyboardEvent) => {
      if (!isFind(event)) return
      event.preventDefault()
      input.current?.select()
    }
    window.addEventListener('keydown', focus)
    return () => window.removeEventListener('keydown', focus)
  }, [])

  function clear() {
    setQuery('')
    input.current?.focus()
  }
  return (
    <TextField
      ref={input}
      className="settings-search"
      aria-label={t('search-settings')}
      placeholder={t('search-settings')}
      value={query}
      leading={<Icon icon="tabler:search" width={16} className="ms-3 shrink-0 text-muted" />}
      trailing={
        query && <IconButton tooltip="clear" icon="tabler:x" size={14} containerSize={32} onClick={clear} />
      }
      onChange={({ target }) => setQuery(target.value)}
      onKeyDown={({ key, nativeEvent }) => {
        if (key === 'Enter' && !isForInputMethod(nativeEvent)) openFirst()
      }}
    />
  )
}
