import * as z from 'zod/mini'
import { integerOf, textOf } from '../../../contracts/apps/schemaParts.ts'

const head = { source: z.literal('quenzo-custom-ui'), version: z.literal(1), viewId: z.string() }

const matching = (pattern: RegExp) => z.string().check(z.regex(pattern))

const requestId = (prefix: string) => matching(new RegExp(`^${prefix}_[1-9]\\d{0,9}$`))

const appId = matching(/^(?=.{1,96}$)[a-z][a-z\d]*(?:[.-][a-z\d]+)+$/)
const recordId = matching(/^[\w-]{1,128}$/)
const number = z.number()
const side = number.check(z.gte(1), z.lte(4096))
const rect = z.object({ x: number, y: number, width: side, height: side })

/** The maximum length of the JSON text. */
const longestValue = 1_048_576

function fitsJson(value: unknown): boolean {
  try {
    const text = JSON.stringify(value)
    return text !== undefined && text.length <= longestValue
  } catch {
    return false
  }
}

const jsonValue = z.unknown().check(z.refine(fitsJson))
const payload = z.record(z.string(), z.unknown()).check(z.refine(fitsJson))

/** The maximum length of a file in base64, which is a third longer than the file. */
const longestFile = 14_680_064

/** The files that a view can store. */
export const storableFiles = {
  types: ['image/png', 'image/jpeg', 'image/gif', 'image/webp'],
  mostBytes: (longestFile / 4) * 3,
} as const

function isWebAddress(text: string): boolean {
  const url = URL.canParse(text) ? new URL(text) : undefined
  return Boolean(url && /^https?:$/.test(url.protocol) && !url.username && !url.password)
}

const storage = {
  ...head,
  action: z.literal('storage'),
  requestId: requestId('storage'),
  key: matching(/^[a-z][a-z\d._-]{0,63}$/),
}

const generation = {
  ...head,
  requestId: requestId('ai'),
  prompt: z.string().check(z.maxLength(16_000), z.regex(/\S/)),
  system: z.optional(z.string().check(z.maxLength(4000))),
  maxOutputTokens: z.optional(integerOf(64, 4096)),
}

const widget = { ...head, action: z.literal('host-widget'), widgetId: requestId('host') }
const widgetKinds = [{ kind: z.literal('capture-editor') }, { kind: z.literal('app-view'), appId }] as const
const placed = {
  operation: z.literal('upsert'),
  interactive: z.optional(z.boolean()),
  rect,
}

/** Skips unknown fields, because newer versions of the bridge may add some. Copying a million of them would freeze the page. */
const messageSchema = z.union([
  z.object({ ...head, action: z.enum(['ready', 'minimize', 'expand', 'close']) }),
  z.object({
    ...head,
    action: z.literal('state'),
    playing: z.boolean(),
    label: z.optional(z.string()),
  }),
  z.object({ ...head, action: z.literal('failed'), detail: textOf(1, 240) }),
  z.object({ ...head, action: z.literal('drag-handle'), rect }),
  z.object({ ...storage, operation: z.enum(['get', 'remove']) }),
  z.object({ ...storage, operation: z.literal('set'), value: jsonValue }),
  z.object({
    ...head,
    action: z.literal('asset-upload'),
    requestId: requestId('asset'),
    entityTypeKey: matching(/^[a-z][a-z\d.-]{0,95}$/),
    fileName: textOf(1, 255),
    mediaType: z.enum(storableFiles.types),
    data: z.string().check(z.maxLength(longestFile), z.regex(/^[A-Za-z\d+/]+={0,2}$/)),
  }),
  z.object({
    ...head,
    action: z.literal('asset-url'),
    requestId: requestId('asset'),
    assetId: recordId,
  }),
  z.object({
    ...head,
    action: z.literal('entity'),
    requestId: requestId('entity'),
    operation: z.enum(['create', 'query', 'update', 'trash', 'restore']),
    payload,
  }),
  z.object({
    ...head,
    action: z.literal('secret'),
    requestId: requestId('secret'),
    operation: z.enum(['list', 'create', 'reveal', 'update', 'trash', 'shares', 'share', 'revoke-share']),
    payload,
  }),
  z.object({
    ...head,
    action: z.literal('ai-availability'),
    requestId: requestId('ai'),
    feature: z.literal('chat'),
  }),
  z.object({ ...generation, action: z.enum(['ai-generate', 'ai-generate-stream']) }),
  z.object({
    ...head,
    action: z.literal('notification'),
    requestId: requestId('notification'),
    title: z.string().check(z.maxLength(120), z.regex(/\S/)),
    body: z.optional(z.string().check(z.maxLength(240))),
  }),
  z.object({
    ...head,
    action: z.literal('companion-activity'),
    requestId: requestId('companion'),
    entityId: recordId,
    occurrenceKey: matching(/^\d{4}-\d{2}-\d{2}$/),
  }),
  z.object({ ...head, action: z.literal('app-status'), requestId: requestId('app'), appId }),
  z.object({ ...head, action: z.literal('app-open'), appId }),
  ...widgetKinds.flatMap((kind) => [
    z.object({ ...widget, ...kind, ...placed }),
    z.object({ ...widget, ...kind, operation: z.literal('remove') }),
  ]),
  z.object({
    ...head,
    action: z.literal('open-external'),
    url: z.string().check(z.maxLength(2048), z.refine(isWebAddress)),
  }),
])

/** A message from a view to the page. */
export type CustomViewMessage = z.output<typeof messageSchema>

/** Messages with the given action. */
export type MessageOf<Action extends CustomViewMessage['action']> = Extract<
  CustomViewMessage,
  { action: Action }
>

/** Returns the message if it is valid and comes from the view in this frame. */
export function parseCustomViewMessage(
  { source, origin, data }: Pick<MessageEvent, 'source' | 'origin' | 'data'>,
  frameWindow: Window | null | undefined,
  viewId: string,
): CustomViewMessage | undefined {
  // Sandboxed frames have an opaque origin, which is reported as "null".
  if (!source || source !== frameWindow || origin !== 'null') return undefined
  const message = messageSchema.safeParse(data).data
  return message?.viewId === viewId ? message : undefined
}
