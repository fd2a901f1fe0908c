import type { FeatureRequest } from '../../contracts/feedback/featureRequest.ts'
import { isSame } from '../../platform/mergeList.ts'
import { typedSince } from '../../platform/typedSince.ts'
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

/** Keeps what was typed since, after the form was left and opened again. */
export function forgetPublished({ id, title, description }: FeatureRequest) {
  const current = requestDraft()
  // After cancelling, people may be writing another one.
  if (current.attempt?.id !== id) return
  clearRequestDraft()
  changeRequestDraft({
    title: typedSince(title, current.title),
    description: typedSince(description, current.description),
  })
}
