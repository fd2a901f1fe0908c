import { toUsername, usernamePattern } from '../../../contracts/accounts/username.ts'
import type { BlogRecord } from '../../../contracts/publishing/blog.ts'
import { joinSentences } from '../../../texts/joinSentences.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { TextArea } from '../../../ui/controls/fields/TextArea.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { useFilteredText } from '../../../ui/controls/fields/useFilteredText.ts'
import { FormSection } from './FormSection.tsx'
import type { BlogFormSection } from './useBlogForm.ts'

interface IdentitySectionProps extends BlogFormSection {
  /** The stored settings. */
  record: BlogRecord
}

export function IdentitySection({ settings, change, problem, record }: IdentitySectionProps) {
  const { t } = useTranslation()
  const { username, title, description, showAvatar, showName, closedNames } = settings
  const typing = useFilteredText(username, (typed) => change({ username: toUsername(typed) }))
  const publicNames = record.enabled ? [record.username, ...record.formerNames] : record.formerNames
  return (
    <FormSection number="01" title="identity-and-introduction">
      <div className="field">
        <TextField
          label={t('username')}
          dir="ltr"
          leading={<span className="ps-3 text-muted">@</span>}
          maxLength={40}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          aria-invalid={username !== '' && !usernamePattern.test(username)}
          error={problem?.field === 'username' && t(problem.text)}
          {...typing}
        />
        <p className="choice-hint">
          {username
            ? t('profile-address-and-login', { username })
            : joinSentences(t('choose-unique-username'), t('user-id-format'))}
        </p>
      </div>
      {publicNames
        .filter((name) => name !== username)
        .map((name) => (
          <Switch
            key={name}
            label={t('former-address-leads-here', { username: name })}
            hint={t('former-address-stays-yours')}
            isOn={!closedNames.includes(name)}
            onChange={(isOn) =>
              change({
                closedNames: isOn ? closedNames.filter((closed) => closed !== name) : [...closedNames, name],
              })
            }
          />
        ))}
      <TextField
        label={t('profile-name')}
        value={title}
        maxLength={80}
        error={problem?.field === 'title' && t(problem.text)}
        onChange={({ target }) => change({ title: target.value })}
      />
      <TextArea
        label={t('short-introduction')}
        value={description}
        rows={3}
        maxRows={8}
        maxLength={300}
        onChange={({ target }) => change({ description: target.value })}
      />
      <Switch
        label={t('show-avatar')}
        hint={t('profile-and-article-byline')}
        isOn={showAvatar}
        onChange={(showAvatar) => change({ showAvatar })}
      />
      <Switch
        label={t('show-name')}
        hint={t('alongside-username')}
        isOn={showName}
        onChange={(showName) => change({ showName })}
      />
    </FormSection>
  )
}
