import type { MessageOf } from '../messages/customViewMessage.ts'
import type { HostDataClient } from './createHostDataClient.ts'
import { textOrEmpty } from './textOrEmpty.ts'

const numbersOf = (payload: Record<string, unknown>, names: string[]) =>
  Object.fromEntries(
    names.flatMap((name) => (payload[name] === undefined ? [] : [[name, Number(payload[name])]])),
  )

/** Handles a view's request for its secrets. */
export async function dispatchSecretRequest(
  { operation, payload }: Pick<MessageOf<'secret'>, 'operation' | 'payload'>,
  secrets: HostDataClient['secrets'] | undefined,
): Promise<unknown> {
  if (!secrets) throw new Error('SECRET_CLIENT_UNAVAILABLE')
  const id = textOrEmpty(payload.id)
  const copyId = payload.copyId === undefined ? undefined : textOrEmpty(payload.copyId)
  const baseVersion = Number(payload.baseVersion)
  switch (operation) {
    case 'list':
      return secrets.list()
    case 'create':
      return secrets.create(payload.payload, payload.id === undefined ? undefined : id)
    case 'reveal':
      return secrets.reveal(id)
    case 'update':
      return secrets.update(id, payload.payload, baseVersion, copyId)
    case 'trash':
      return secrets.trash(id, baseVersion)
    case 'shares':
      return secrets.shares(id)
    case 'share':
      return secrets.share(id, numbersOf(payload, ['expiresInSeconds', 'maxViews']))
    case 'revoke-share':
      return secrets.revokeShare(id)
    default:
      throw new Error('INVALID_SECRET_OPERATION')
  }
}
