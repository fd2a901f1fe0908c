import type { BlogSettings } from '../../../contracts/publishing/blog.ts'
import { mergeFields } from '../../../platform/mergeFields.ts'
import { changeMessageDraft, messageDraft } from '../../../stores/notes/messageDrafts.ts'
import { pageUser } from '../../../transport/session/deviceOwner.ts'

const field = 'blog settings'

/** The fields that were changed, but not saved when the page or the session ended. */
export const keptBlogChanges = (): Partial<BlogSettings> | undefined =>
  pageUser.get() ? messageDraft(field).fields?.blog : undefined

/** Keeps on the device what differs from the stored settings. The blog itself is a public page, which knows no user. */
export function keepBlogChanges(stored: BlogSettings, edited: BlogSettings) {
  const blog = mergeFields<Partial<BlogSettings>>(stored, edited, {})
  if (Object.keys(blog).length === 0) forgetBlogChanges()
  else if (pageUser.get()) changeMessageDraft(field, { fields: { blog } })
}

export function forgetBlogChanges() {
  if (pageUser.get()) changeMessageDraft(field, { fields: undefined })
}
