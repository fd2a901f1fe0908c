import { toUsername, usernamePattern } from '../../../contracts/accounts/username.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Switch } from '../../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../../ui/controls/fields/TextField.tsx'
import { FormSection } from './FormSection.tsx'
import { TextArea } from './TextArea.tsx'
import type { BlogFormSection } from './useBlogForm.ts'

export function IdentitySection({ settings, change, problem }: BlogFormSection) {
  const { t } = useTranslation()
  const { username, title, description, showAvatar, showName } = settings
  return (
    <FormSection number="01" title="identity-and-introduction">
      <div className="field">
        <TextField
          label={t('username')}
          dir="ltr"
          leading={<span className="ps-3 text-muted">@</span>}
          value={username}
          maxLength={40}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          aria-invalid={username !== '' && !usernamePattern.test(username)}
          error={problem?.field === 'username' && t(problem.text)}
          onChange={({ target }) => change({ username: toUsername(target.value) })}
        />
        <p className="choice-hint">
          {username ? t('profile-address-and-login', { username }) : t('choose-unique-username')}
        </p>
      </div>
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
        maxLength={300}
        onChange={(description) => change({ description })}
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
