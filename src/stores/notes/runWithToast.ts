import { translations } from '../../texts/translations.ts'
import { leaveEndedSession } from '../leaveEndedSession.ts'
import { messageOf } from '../messageOf.ts'
import { PromiseState } from '../PromiseState.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../Toast.ts'
import { QuenzoStore } from './QuenzoStore.ts'

/**
 * Says how a request ended, and has screens load again. It never rejects: answers nothing after a failure. Without
 * `autoAlert` a success goes unsaid.
 */
export async function runWithToast<Answer>(
  request: Promise<Answer>,
  { autoAlert = true } = {},
): Promise<Answer | undefined> {
  const successMsg = translations.t('operation-success')
  try {
    const answer = await new PromiseState({ function: () => request, autoAlert, successMsg }).call()
    RootStore.Get(QuenzoStore).updateTicker += 1
    return answer
  } catch (failure) {
    if (!leaveEndedSession(failure)) RootStore.Get(ToastPlugin).error(messageOf(failure))
    return undefined
  }
}
