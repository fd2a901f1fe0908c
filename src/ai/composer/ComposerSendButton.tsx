import { observer } from 'mobx-react-lite'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useComposer } from './ComposerContext.ts'
import { writeOn } from './writeOn.ts'

/** Sends the question, stops the answer, or both. */
export const ComposerSendButton = observer(function ComposerSendButton({ layout }: { layout: string }) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { submit } = useComposer()
  const { hasContent } = store
  const look = { type: 'button' as const, className: 'ai-composer-send' }
  if (store.isAnswering || (store.conversation?.isAnsweredElsewhere && !hasContent)) {
    const isForced = hasContent || store.queuedInput !== ''
    const label = t(isForced ? 'force-send' : 'stop')
    return (
      <button
        {...look}
        aria-label={label}
        title={label}
        onClick={() => {
          void (isForced ? store.forceSend() : store.abortAiChat())
          writeOn()
        }}
      >
        {isForced ? <Icon icon="tabler:send" width={18} /> : <span className="ai-composer-stop" />}
      </button>
    )
  }
  return (
    <button
      {...look}
      aria-label={t('send')}
      disabled={!hasContent}
      onClick={() => {
        submit()
        // This button becomes "Stop", which a space would press.
        writeOn()
      }}
    >
      <Icon
        icon={layout === 'floating' ? 'tabler:arrow-up' : 'tabler:send'}
        width={18}
        animationTrigger="hover"
      />
    </button>
  )
})
