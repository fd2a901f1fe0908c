import { useQuery } from '@tanstack/react-query'
import { mailAddressOf } from '../../contracts/accounts/mailAddress.ts'
import { longestName, toUsername, usernamePattern } from '../../contracts/accounts/username.ts'
import { joinSentences } from '../../texts/joinSentences.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { useSession } from '../../transport/session/auth.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { useFilteredText } from '../../ui/controls/fields/useFilteredText.ts'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useProfile } from './useProfile.ts'

export function ProfileForm() {
  const { t } = useTranslation()
  const form = useProfile()
  const { profile, isLoading, availability, message } = form
  // The address that readers have, until the new one is saved.
  const { data: blog } = useQuery(useApi().blog.settings.queryOptions())
  const { data: signInScreen } = useQuery(useApi().workspace.signInScreen.queryOptions())
  const { data: session } = useSession()
  const email = session && mailAddressOf(session.user)
  const isValid = usernamePattern.test(profile.username)
  const typing = useFilteredText(profile.username, (typed) =>
    form.edit({ username: toUsername(typed).slice(0, 40) }),
  )

  const problem = () => {
    if (availability === 'taken') return t('username-taken')
    if (availability === 'failed') return t('username-not-checked')
    return availability === 'invalid' || (profile.username && !isValid) ? t('user-id-format') : undefined
  }

  if (form.hasFailed) return <LoadFailure onRetry={form.reload} />
  return (
    <form
      className="profile-form"
      onSubmit={(event) => {
        event.preventDefault()
        void form.saveProfile()
      }}
    >
      <div>
        <TextField
          label={t('nickname')}
          value={profile.name}
          maxLength={longestName}
          disabled={isLoading}
          autoComplete="name"
          onChange={({ target }) => form.edit({ name: target.value })}
        />
        <p className="settings-row-hint">{t('nickname-description')}</p>
      </div>
      <div>
        <TextField
          label={t('user-id')}
          dir="ltr"
          maxLength={41}
          disabled={isLoading}
          error={problem()}
          autoComplete="username"
          autoCapitalize="none"
          spellCheck={false}
          leading={<Icon icon="tabler:at" width={16} className="ms-3 text-muted" />}
          {...typing}
          trailing={
            <AsyncButton
              size="sm"
              variant="ghost"
              className="me-1"
              isLoading={availability === 'checking'}
              disabled={isLoading || !isValid}
              onClick={form.checkUsernameAvailability}
            >
              {t(availability === 'available' ? 'available' : 'check-availability')}
            </AsyncButton>
          }
        />
        {availability === 'available' && (
          <p role="status" className="mt-1.5 flex items-center gap-1 text-success text-xs">
            <Icon icon="tabler:check" width={14} />
            {t('username-available')}
          </p>
        )}
        <p className="settings-row-hint">
          {profile.username ? (
            t('user-id-description-with-path', { username: profile.username })
          ) : (
            <>
              {t('user-id-description')}
              <br />
              {joinSentences(t('user-id-needed'), t('user-id-format'))}
            </>
          )}
        </p>
        {email && signInScreen?.sendsMails && (
          <p className="settings-row-hint">{t('own-mail-address', { email })}</p>
        )}
        {blog?.enabled && !isLoading && blog.username !== profile.username && (
          <p className="settings-row-hint">{t('renamed-blog-keeps-links', { username: blog.username })}</p>
        )}
      </div>
      <div className="flex items-center gap-3">
        <AsyncButton
          type="submit"
          variant="primary"
          isLoading={form.isSaving}
          disabled={isLoading || !profile.name.trim() || !isValid}
        >
          {t('save')}
        </AsyncButton>
        <p role="status" className={message?.isError ? 'text-danger' : 'text-success'}>
          {message?.text}
        </p>
      </div>
    </form>
  )
}
