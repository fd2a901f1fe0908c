import type { AiToolForm } from '../../contracts/ai/tools.ts'
import { isSame } from '../../platform/mergeList.ts'
import { fieldDraft } from '../../stores/unsent/messageDrafts.ts'
import { nextAttempt } from '../../transport/attempts.ts'

const emptyForm: AiToolForm = { name: '', description: '', icon: 'sparkles', prompt: '' }

const draft = fieldDraft('tool')

/** The tool that is being written. It stays on the device until it is saved. Observable. */
export function toolDraft() {
  const { id: draftId, content: purpose, fields } = draft.read()
  return { draftId, purpose, form: fields?.tool ?? emptyForm }
}

export const changeToolPurpose = (content: string) => draft.change({ content })

export function changeToolForm(changes: Partial<AiToolForm>) {
  const tool = { ...toolDraft().form, ...changes }
  draft.change({ fields: isSame(tool, emptyForm) ? undefined : { tool } })
}

/** Fills the form with what was suggested for a draft, but for what people have written there since. */
export function suggestTool(suggested: AiToolForm, { draftId, form: before }: ReturnType<typeof toolDraft>) {
  const { draftId: currentId, form } = toolDraft()
  // That one was saved meanwhile, and the form is for the next tool.
  if (currentId !== draftId) return
  const isWritten = ([name, text]: [string, string]) => text !== before[name as keyof AiToolForm]
  changeToolForm({ ...suggested, ...Object.fromEntries(Object.entries(form).filter(isWritten)) })
}

/** The id to save a tool under. After a lost answer it is the same again, unless another prompt stands in the form. */
export function toolIdFor(prompt: string): string {
  const attempt = nextAttempt(prompt, draft.read().attempt)
  draft.change({ attempt })
  return attempt.id
}

export function clearToolDraft() {
  draft.change({ content: '', fields: undefined, attempt: undefined })
  draft.next()
}
