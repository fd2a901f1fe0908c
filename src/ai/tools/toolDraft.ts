import type { AiToolForm } from '../../contracts/ai/tools.ts'
import { isSame } from '../../platform/mergeList.ts'
import { changeMessageDraft, messageDraft } from '../../stores/unsent/messageDrafts.ts'

const emptyForm: AiToolForm = { name: '', description: '', icon: 'sparkles', prompt: '' }

const field = 'tool'

/** The tool that is being written. It stays on the device until it is saved. Observable. */
export function toolDraft() {
  const { content: purpose, fields } = messageDraft(field)
  return { purpose, form: fields?.tool ?? emptyForm }
}

export const changeToolPurpose = (content: string) => changeMessageDraft(field, { content })

export function changeToolForm(changes: Partial<AiToolForm>) {
  const tool = { ...toolDraft().form, ...changes }
  changeMessageDraft(field, { fields: isSame(tool, emptyForm) ? undefined : { tool } })
}

/** The fields that differ from an earlier form. */
export const writtenSince = (before: AiToolForm): Partial<AiToolForm> =>
  Object.fromEntries(
    Object.entries(toolDraft().form).filter(([name, text]) => text !== before[name as keyof AiToolForm]),
  )

export const clearToolDraft = () => changeMessageDraft(field, { content: '', fields: undefined })
