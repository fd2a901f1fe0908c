import type { Database } from '../../database/openDatabase.ts'
import { answerJson, answerMessage, type Handler, readJson } from '../../http/answers.ts'
import { revealSecretShare } from './secretShares.ts'

/** Reveals a secret by its link. */
export const secretRoute =
  (database: Database): Handler =>
  async (request, response, { pathname }) => {
    if (request.method !== 'POST' || pathname !== '/api/secret-share/reveal') {
      return answerMessage(response, 404, 'Not found')
    }
    const { token, viewId } = await readJson(request)
    const payload =
      typeof token === 'string' &&
      (await revealSecretShare(database, token, typeof viewId === 'string' ? viewId : undefined))
    if (payload) answerJson(response, 200, { payload })
    else answerMessage(response, 410, 'This secret can no longer be opened.')
  }
