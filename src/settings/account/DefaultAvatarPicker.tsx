import { useState } from 'react'
import type { AvatarKey } from '../../contracts/accounts/avatarKeys.ts'
import { avatarPath } from '../../contracts/accounts/defaultAvatar.ts'
import { defaultAvatarUrl, resolveDefaultAvatarPath } from '../../people/avatars/defaultAvatars.ts'
import { defaultAvatarName, searchDefaultAvatars } from '../../people/avatars/findAvatars.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { BackAwareModal } from '../../ui/controls/panels/Modal.tsx'
import { PanelBody, PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface DefaultAvatarPickerProps {
  currentImage: string
  /** Rejects if saving fails. */
  onSelect: (image: string) => Promise<unknown>
}

export function DefaultAvatarPicker({ currentImage, onSelect }: DefaultAvatarPickerProps) {
  const { t, i18n } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [query, setQuery] = useState('')
  const [saving, setSaving] = useState<AvatarKey>()
  const [hasFailed, setFailed] = useState(false)
  const found = searchDefaultAvatars(query)
  const current = resolveDefaultAvatarPath(currentImage) ?? currentImage

  function changeOpen(next: boolean) {
    setOpen(next)
    setFailed(false)
    setQuery('')
  }
  async function choose(key: AvatarKey) {
    setSaving(key)
    setFailed(false)
    try {
      // Readers get no picture from another host, where this build may have its own.
      await onSelect(avatarPath(key))
      changeOpen(false)
    } catch {
      setFailed(true)
    } finally {
      setSaving(undefined)
    }
  }

  return (
    <>
      <Button size="sm" className="mt-2" onClick={() => setOpen(true)}>
        {t('choose-default-avatar')}
      </Button>
      <BackAwareModal isOpen={isOpen} onOpenChange={changeOpen} size="xl" placement="center">
        <PanelHeader>
          {t('default-avatar-picker-title')}
          <p className="font-normal text-muted text-sm">{t('default-avatar-picker-description')}</p>
        </PanelHeader>
        <div className="px-5 pb-2">
          <TextField
            type="search"
            aria-label={t('search')}
            placeholder={t('search')}
            value={query}
            onChange={({ target }) => setQuery(target.value)}
          />
          {hasFailed && (
            <p role="alert" className="mt-2 text-danger text-sm">
              {t('default-avatar-save-failed')}
            </p>
          )}
        </div>
        <PanelBody className="avatar-grid">
          {found.length === 0 && <p className="col-span-full text-muted">{t('no-results')}</p>}
          {found.map((key) => (
            <button
              key={key}
              type="button"
              aria-label={`${t('choose-default-avatar')}: ${key}`}
              aria-pressed={defaultAvatarUrl(key) === current}
              disabled={saving !== undefined}
              onClick={() => void choose(key)}
            >
              <img
                src={defaultAvatarUrl(key)}
                alt=""
                className="rounded-full"
                width={64}
                height={64}
                loading="lazy"
              />
              <span className="truncate">{defaultAvatarName(key, i18n.language)}</span>
              {saving === key && <LoadingIcon />}
              {defaultAvatarUrl(key) === current && (
                <Icon icon="tabler:check" width={16} className="avatar-mark" />
              )}
            </button>
          ))}
        </PanelBody>
      </BackAwareModal>
    </>
  )
}
