import { isSame } from '../../platform/mergeList.ts'
import { changeMessageDraft, messageDraft } from '../../stores/unsent/messageDrafts.ts'
import type { RequestDraft } from './boardState.ts'

const emptyDraft: RequestDraft = {
  attempt: undefined,
  title: '',
  description: '',
  category: 'ENHANCEMENT',
  images: [],
}

const field = 'feature request'

/** The request that is being written. It stays on the device until it is published. Observable. */
export const requestDraft = (): RequestDraft => ({ ...emptyDraft, ...messageDraft(field).fields?.request })

export function changeRequestDraft(changes: Partial<RequestDraft>) {
  const request = { ...requestDraft(), ...changes }
  changeMessageDraft(field, { fields: isSame(request, emptyDraft) ? undefined : { request } })
}

export const clearRequestDraft = () => changeRequestDraft(emptyDraft)
