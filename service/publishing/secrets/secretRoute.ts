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
    const { token } = await readJson(request)
    const payload = typeof token === 'string' && (await revealSecretShare(database, token))
    if (payload) answerJson(response, 200, { payload })
    else answerMessage(response, 410, 'This secret can no longer be opened.')
  }
