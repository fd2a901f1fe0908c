import { when } from 'mobx'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { handleUnauthorized } from '../../../stores/user/handleUnauthorized.ts'

let nextLoad: Promise<unknown> | undefined

/**
 * Refetches the tags. A response that is already on its way may lack the newest tag, so one more request follows it;
 * calls in the meantime share that request.
 */
export function reloadTagList(): Promise<unknown> {
  const { tagList } = RootStore.Get(QuenzoStore)
  nextLoad ??= when(() => !tagList.loading.value).then(() => {
    nextLoad = undefined
    // Out of reach of the service, the tags stay as they are.
    return tagList.call().catch((error) => handleUnauthorized(error))
  })
  return nextLoad
}
