import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import type { Place } from './buttonPlace.ts'

const key = 'floatingAddButtonPosition'

/** Keeps the button where it was dropped. If that can't be stored, it goes back. */
export async function saveButtonPlace(place: Place) {
  const { config } = RootStore.Get(QuenzoStore)
  const before = config.value?.[key]
  const show = (changes: object) => config.setValue({ ...config.value, ...changes })
  show({ [key]: place })
  try {
    show(await LegacyApi.config.update.mutate({ key, value: place }))
  } catch (error) {
    show({ [key]: before })
    console.error('Failed to save add button position', error)
  }
}
