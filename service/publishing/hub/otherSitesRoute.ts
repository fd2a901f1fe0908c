import { hubInputs } from '../../../src/contracts/publishing/hubInputs.ts'
import { answerJson, answerMessage, type Handler, readJson } from '../../http/answers.ts'
import type { Visit } from '../Visit.ts'
import { listPublicNotes } from './publicNotes.ts'

/** Public notes for readers of other sites. Ignores sessions. */
export const otherSitesRoute =
  ({ database, sharing }: Visit): Handler =>
  async (request, response, { pathname }) => {
    if (request.method !== 'POST' || pathname !== '/api/v1/note/public-list') {
      return answerMessage(response, 404, 'Not found')
    }
    const input = hubInputs.notes.safeParse(await readJson(request))
    if (!input.success) return answerMessage(response, 400, 'This list does not exist')
    answerJson(response, 200, await listPublicNotes({ database, sharing }, input.data))
  }
