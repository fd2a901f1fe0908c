import type { InfiniteData } from '@tanstack/react-query'
import type { Attachment, AttachmentListPage } from '../../contracts/files/resource.ts'
import { mergePages } from '../../transport/longLists.ts'

type Pages = InfiniteData<AttachmentListPage>

export const mergeAttachmentPages = (before: Pages, now: Pages): Pages =>
  mergePages<Attachment, AttachmentListPage>(before, now, { compare: newestFirst })

/** The service's order. */
const newestFirst = (a: Attachment, b: Attachment) =>
  timeOf(b) - timeOf(a) || Number(a.id < b.id) - Number(a.id > b.id)

const timeOf = ({ createdAt }: Attachment) => new Date(createdAt).getTime()
