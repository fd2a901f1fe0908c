import { runInAction } from 'mobx'
import { keepTrying } from '../../platform/keepTrying.ts'
import { translations } from '../../texts/translations.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import type { OpenConversation } from './OpenConversation.ts'

/** Ends an answer in the service, which would write on, and stores what its reader has seen. */
export async function stopInService(conversation: OpenConversation, cloudTurnId: string, content?: string) {
  const { id } = conversation
  const stop = () => apiClient.conversation.persistPartial.mutate({ id, cloudTurnId, content })
  try {
    await stop()
  } catch (error) {
    if (id) RootStore.Get(ToastPlugin).error(translations.t('save-interrupted-response-failed'))
    if (errorCode(error)) return
    // Don't wait: the service may be unreachable for long, and its reader wants to ask something else.
    conversation.unsentRecords++
    void keepTrying(() =>
      stop().catch((error) => {
        if (!errorCode(error)) throw error
      }),
    ).then(() => conversation.unsentRecords--)
  }
}

/** Stops an answer for which another window has asked, or this one before a reload. */
export async function stopElsewhere(conversation: OpenConversation) {
  const { runningTurnId } = conversation
  if (!runningTurnId) return
  runInAction(() => {
    conversation.lastAnswer = null
  })
  await stopInService(conversation, runningTurnId)
}
