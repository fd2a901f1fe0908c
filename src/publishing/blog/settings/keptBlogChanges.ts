import type { BlogRecord, BlogSettings } from '../../../contracts/publishing/blog.ts'
import { mergeFields } from '../../../platform/mergeFields.ts'
import { isSame } from '../../../platform/mergeList.ts'
import { changeMessageDraft, messageDraft } from '../../../stores/unsent/messageDrafts.ts'
import { toServiceTime } from '../../../transport/serviceTime.ts'
import { settingsOf } from './blogForm.ts'

const field = 'blog settings'

/**
 * The stored settings with what was changed here, but not saved when the page or the session ended. Where both differ from
 * what was there before, the newer one counts.
 */
export function withKeptChanges(record: BlogRecord): BlogSettings {
  const stored = settingsOf(record)
  const kept = messageDraft(field).fields?.blog
  // Older clients kept the changes alone.
  if (!kept?.changes) return stored
  const { changes, before, changedAt } = kept
  return changedAt > new Date(record.updatedAt).getTime()
    ? mergeFields(before, changes, stored)
    : mergeFields(before, stored, { ...stored, ...changes })
}

/** What is being saved. The form may have been closed since, and opened again. */
let sent: BlogSettings | undefined

export function markSent(settings: BlogSettings | undefined) {
  sent = settings
}

/** Keeps on the device what differs from the settings in `record`. */
export function keepBlogChanges(record: BlogSettings, edited: BlogSettings) {
  // What was typed since is newer than what is being saved, which may arrive after the page has closed.
  const stored = sent ? mergeFields(edited, sent, record) : record
  const changes = mergeFields<Partial<BlogSettings>>(stored, edited, {})
  if (Object.keys(changes).length === 0) return forgetBlogChanges()
  const before = mergeFields<Partial<BlogSettings>>(edited, stored, {})
  const kept = messageDraft(field).fields?.blog
  if (isSame([changes, before], [kept?.changes, kept?.before])) return
  const changedAt = toServiceTime(new Date()).getTime()
  changeMessageDraft(field, { fields: { blog: { changes, before, changedAt } } })
}

export const forgetBlogChanges = () => changeMessageDraft(field, { fields: undefined })
