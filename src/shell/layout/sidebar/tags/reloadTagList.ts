import { when } from 'mobx'
import { QuenzoStore } from '../../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../../stores/RootStore.ts'

let next: Promise<unknown> | undefined

/**
 * Loads the tags again. An answer on its way may lack the newest tag: one more load follows it, however often it is
 * asked for meanwhile.
 */
export function reloadTagList(): Promise<unknown> {
  const { tagList } = RootStore.Get(QuenzoStore)
  next ??= when(() => !tagList.loading.value).then(() => {
    next = undefined
    // Without connection the tags stay as they are.
    return tagList.call().catch(() => {})
  })
  return next
}
