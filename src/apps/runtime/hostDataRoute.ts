import { pathSegment } from '../data/pathSegment.ts'

/** All SDK methods that an App can call. */
export const SDK_METHODS = [
  'entity.create',
  'entity.query',
  'entity.update',
  'entity.trash',
  'entity.restore',
  'state.get',
  'state.put',
  'state.delete',
  'network.fetch',
  'content.extract',
  'asset.import',
  'asset.url',
  'ai.availability',
  'ai.generate',
  'ui.render',
  'host.toast',
  'host.confirm',
  'host.notification',
  'companion.activity',
] as const

type SdkMethod = (typeof SDK_METHODS)[number]

/** Methods that the page handles itself. */
export type HostMethod = 'ui.render' | 'host.toast' | 'host.confirm' | 'host.notification'

export interface DataRoute {
  path: string
  method: string
  body?: unknown
}

type Payload = Record<string, unknown>

const post = (path: string, body: unknown): DataRoute => ({ path, method: 'POST', body })

const statePath = ({ namespace, key }: Payload) => `/state/${pathSegment(namespace)}/${pathSegment(key)}`

const routes: Record<Exclude<SdkMethod, HostMethod>, (payload: Payload) => DataRoute> = {
  'entity.create': (payload) => post('/entities', payload),
  'entity.query': (payload) => post('/entities/query', payload),
  'entity.update': ({ id, data, baseVersion }) => ({
    path: `/entities/${pathSegment(id)}`,
    method: 'PATCH',
    body: { data, baseVersion },
  }),
  'entity.trash': ({ id, baseVersion }) => post(`/entities/${pathSegment(id)}/trash`, { baseVersion }),
  'entity.restore': ({ id, baseVersion }) => post(`/entities/${pathSegment(id)}/restore`, { baseVersion }),
  'state.get': (payload) => ({ path: statePath(payload), method: 'GET' }),
  'state.put': ({ value, baseVersion, ttlSeconds, ...place }) => ({
    path: statePath(place),
    method: 'PUT',
    body: { value, baseVersion, ttlSeconds },
  }),
  'state.delete': ({ baseVersion, ...place }) => ({
    path: `${statePath(place)}?baseVersion=${encodeURIComponent(String(baseVersion))}`,
    method: 'DELETE',
  }),
  'network.fetch': (payload) => post('/network/fetch', payload),
  'content.extract': (payload) => post('/content/extract', payload),
  'asset.import': (payload) => post('/assets/import', payload),
  'asset.url': ({ assetId }) => ({ path: `/assets/${pathSegment(assetId)}/content`, method: 'GET' }),
  'ai.availability': (payload) => post('/ai/availability', payload),
  'ai.generate': (payload) => post('/ai/generate', payload),
  'companion.activity': (payload) => post('/companion/activity', payload),
}

const isDataMethod = (method: string): method is keyof typeof routes => Object.hasOwn(routes, method)

/** Methods that the service handles. */
export const dataMethods = SDK_METHODS.filter(isDataMethod)

/** Returns the service's route for a method. */
export function hostDataRoute(method: string, payload: unknown): DataRoute {
  if (!isDataMethod(method)) throw new Error('METHOD_NOT_FOUND')
  if (typeof payload !== 'object' || payload === null) throw new Error('INVALID_REQUEST')
  return routes[method]({ ...payload })
}
