import { observer } from 'mobx-react-lite'
import { QuenzoGuideMascot } from '../../mascot/QuenzoGuideMascot.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { PageLink } from '../../ui/controls/PageLink.tsx'

const placeholder = '__QUENZO_USER__'

/** Greets the user by name. The name links to their profile. */
export const AiWelcome = observer(function AiWelcome() {
  const { t } = useTranslation()
  const isDesktop = useMediaQuery(wideScreen)
  const { nickname, name } = RootStore.Get(UserStore)
  const [before = '', after = ''] = t('welcome-to-quenzo', { name: placeholder }).split(placeholder)
  return (
    <div className="ai-welcome" data-ai-welcome>
      <div className="quenzo-ai-hero-mascot mascot-box">
        <QuenzoGuideMascot
          animation={isDesktop ? 'handoffIn' : 'idle'}
          playKey="ai-hero"
          ambient={isDesktop}
          followPointer={isDesktop}
          pointerWander={isDesktop ? 0.14 : 0}
        />
      </div>
      <p className="ai-welcome-words">
        {before}
        <PageLink to="/settings?tab=basic" dir="auto" title={t('change-user-info')}>
          {nickname || name || t('user', 'User')}
        </PageLink>
        {/* The word joiner keeps an exclamation mark on the same line. */}
        {`\u2060${after}`}
      </p>
    </div>
  )
})
