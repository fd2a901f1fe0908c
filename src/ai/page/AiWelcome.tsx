import { observer } from 'mobx-react-lite'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { IconlyAnimatedIcon } from '../../ui/icons/IconlyAnimatedIcon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

const placeholder = '__QUENZO_USER__'

/** Greets the user by name, which leads to their profile. */
export const AiWelcome = observer(function AiWelcome() {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  const { nickname, name } = RootStore.Get(UserStore)
  const [before = '', after = ''] = t('welcome-to-quenzo', { name: placeholder }).split(placeholder)
  return (
    <div className="ai-welcome" data-ai-welcome>
      <div className="quenzo-ai-hero-mascot">
        <IconlyAnimatedIcon
          name="ai"
          width={48}
          playSignal={1}
          fallback={<IconlyFlatIcon name="ai-flat" width={48} />}
        />
      </div>
      <p className="ai-welcome-words">
        {before}
        <button
          type="button"
          title={t('change-user-info')}
          onClick={() => void navigate('/settings?tab=basic')}
        >
          {nickname || name || t('user', 'User')}
        </button>
        {after}!
      </p>
    </div>
  )
})
