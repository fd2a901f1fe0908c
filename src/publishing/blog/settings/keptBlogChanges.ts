import type { BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'
import { mergeFields } from '../../../platform/mergeFields.ts'
import { isSame } from '../../../platform/mergeList.ts'
import { changeMessageDraft, messageDraft } from '../../../stores/unsent/messageDrafts.ts'
import { pageUser } from '../../../transport/session/deviceOwner.ts'
import { settingsOf } from './blogForm.ts'

const field = 'blog settings'

/**
 * The stored settings with what was changed here, but not saved when the page or the session ended. Where both differ from
 * what was there before, the newer one counts.
 */
export function withKeptChanges(record: BlogRecord): BlogSettings {
  const stored = settingsOf(record)
  const kept = pageUser.get() ? messageDraft(field).fields?.blog : undefined
  // Older clients kept the changes alone.
  if (!kept?.changes) return stored
  const { changes, before, changedAt } = kept
  return changedAt > new Date(record.updatedAt).getTime()
    ? mergeFields(before, changes, stored)
    : mergeFields(before, stored, { ...stored, ...changes })
}

/** Keeps on the device what differs from the stored settings. The blog itself is a public page, which knows no user. */
export function keepBlogChanges(stored: BlogSettings, edited: BlogSettings) {
  const changes = mergeFields<Partial<BlogSettings>>(stored, edited, {})
  if (Object.keys(changes).length === 0) return forgetBlogChanges()
  if (!pageUser.get() || isSame(changes, messageDraft(field).fields?.blog?.changes)) return
  const before = mergeFields<Partial<BlogSettings>>(edited, stored, {})
  changeMessageDraft(field, { fields: { blog: { changes, before, changedAt: Date.now() } } })
}

export function forgetBlogChanges() {
  if (pageUser.get()) changeMessageDraft(field, { fields: undefined })
}
