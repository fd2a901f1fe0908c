import * as z from 'zod/mini'
import { byteLength } from '../runtimeLimits.ts'
import { isDistinct, type RuleIssue, rules, textOf } from '../schemaParts.ts'

export const identifier = textOf(8, 128).check(z.regex(/^[\w.:-]+$/))
const label = textOf(1, 240)
const shortText = textOf(0, 4000)
const icon = textOf(3, 128).check(z.regex(/^[a-z\d]+(?:-[a-z\d]+)*:[a-z\d]+(?:-[a-z\d]+)*$/))
const resourceId = textOf(1, 128).check(z.regex(/^[a-z][a-z\d]*(?:[._-][a-z\d]+)*$/))

const longestMarkdown = 131_072

export const markdownValue = textOf(0, longestMarkdown).check(
  z.refine(
    (text) => byteLength(text) <= longestMarkdown,
    'Markdown editor value exceeds the UTF-8 byte budget',
  ),
)

const space = z.enum(['none', 'xs', 'sm', 'md', 'lg', 'xl'])
const crossAlignment = z.enum(['start', 'center', 'end', 'stretch'])
const size = z.optional(z.enum(['sm', 'md', 'lg']))
const flag = z.optional(z.boolean())

const style = z.strictObject({
  color: z.optional(
    z.enum(['color.text', 'color.muted', 'color.primary', 'color.danger', 'color.success', 'color.warning']),
  ),
  background: z.optional(z.enum(['color.bg', 'color.surface'])),
  padding: z.optional(space),
  radius: z.optional(z.enum(['none', 'sm', 'md', 'lg', 'full'])),
  shadow: z.optional(z.enum(['none', 'sm', 'md'])),
  width: z.optional(z.enum(['auto', 'fill'])),
  alignSelf: z.optional(crossAlignment),
  hiddenBelow: z.optional(z.enum(['compact', 'medium', 'wide'])),
})

export type RemoteViewStyle = z.output<typeof style>

const base = { id: identifier, style: z.optional(style) }

const hint = z.optional(textOf(0, 500))

const field = {
  ...base,
  label,
  value: shortText,
  onChange: identifier,
  placeholder: z.optional(textOf(0, 240)),
  description: hint,
  error: hint,
  disabled: flag,
  required: flag,
}

const select = z
  .strictObject({
    ...base,
    type: z.literal('select'),
    label,
    value: textOf(0, 240),
    options: z
      .array(z.strictObject({ value: label, label, disabled: flag }))
      .check(z.minLength(1), z.maxLength(50)),
    onChange: identifier,
    description: hint,
    error: hint,
    disabled: flag,
  })
  .check(
    rules(({ value, options }) => {
      const values = options.map((option) => option.value)
      const issues: RuleIssue[] = []
      if (!isDistinct(values))
        issues.push({ path: ['options'], message: 'Select option values must be unique' })
      if (!values.includes(value))
        issues.push({ path: ['value'], message: 'Select value must match an option' })
      return issues
    }),
  )

const iconNode = z
  .strictObject({
    ...base,
    type: z.literal('icon'),
    icon,
    decorative: z.boolean(),
    label: z.optional(label),
    size,
  })
  .check(
    rules(({ decorative, label: text }) => {
      if (decorative === (text === undefined)) return []
      const message = decorative
        ? 'Decorative icons cannot declare a label'
        : 'Non-decorative icons require a label'
      return [{ path: ['label'], message }]
    }),
  )

const leaves = [
  z.strictObject({
    ...base,
    type: z.literal('text'),
    text: shortText,
    variant: z.optional(z.enum(['body', 'caption', 'mono'])),
    tone: z.optional(z.enum(['default', 'muted', 'danger', 'success', 'warning'])),
    truncate: flag,
  }),
  z.strictObject({
    ...base,
    type: z.literal('heading'),
    text: label,
    level: z.union([z.literal(1), z.literal(2), z.literal(3), z.literal(4)]),
  }),
  z.strictObject({
    ...base,
    type: z.literal('button'),
    label,
    onPress: identifier,
    icon: z.optional(icon),
    variant: z.optional(z.enum(['primary', 'secondary', 'ghost', 'danger'])),
    disabled: flag,
    loading: flag,
  }),
  iconNode,
  z.strictObject({ ...field, type: z.literal('text-field') }),
  z.strictObject({ ...field, type: z.literal('text-area') }),
  z.strictObject({ ...field, type: z.literal('markdown-editor'), value: markdownValue }),
  select,
  z.strictObject({
    ...base,
    type: z.literal('checkbox'),
    label,
    checked: z.boolean(),
    onChange: identifier,
    description: hint,
    disabled: flag,
  }),
  z.strictObject({
    ...base,
    type: z.literal('badge'),
    text: label,
    tone: z.optional(z.enum(['neutral', 'primary', 'danger', 'success', 'warning'])),
  }),
  z.strictObject({
    ...base,
    type: z.literal('callout'),
    title: label,
    body: z.optional(textOf(0, 1000)),
    tone: z.optional(z.enum(['info', 'danger', 'success', 'warning'])),
  }),
  z.strictObject({ ...base, type: z.literal('divider') }),
  z.strictObject({ ...base, type: z.literal('spinner'), label, size }),
  z.strictObject({
    ...base,
    type: z.literal('image'),
    resourceId,
    alt: label,
    fit: z.optional(z.enum(['contain', 'cover'])),
    aspect: z.optional(z.enum(['square', 'video', 'wide'])),
  }),
] as const

const flow = {
  ...base,
  gap: z.optional(space),
  padding: z.optional(space),
  align: z.optional(crossAlignment),
  justify: z.optional(z.enum(['start', 'center', 'end', 'between'])),
  wrap: flag,
}
const flowFields = z.strictObject({ ...flow, type: z.enum(['stack', 'inline']) })

const grid = {
  ...base,
  type: z.literal('grid'),
  columns: z.optional(z.union([z.literal(1), z.literal(2), z.literal(3), z.literal(4)])),
  gap: z.optional(space),
}
const gridFields = z.strictObject(grid)

interface Parent {
  children: RemoteViewNode[]
}

/** One control or text of a page that an App describes. */
export type RemoteViewNode =
  | z.output<(typeof leaves)[number]>
  | (z.output<typeof flowFields> & Parent)
  | (z.output<typeof gridFields> & Parent)

/** A node refers to itself, so its type can't be inferred. */
const children: z.ZodMiniType<RemoteViewNode[]> = z.lazy(() =>
  z.array(remoteViewNodeSchema).check(z.maxLength(128)),
)

export const remoteViewNodeSchema: z.ZodMiniType<RemoteViewNode> = z.discriminatedUnion('type', [
  z.strictObject({ ...flow, type: z.enum(['stack', 'inline']), children }),
  z.strictObject({ ...grid, children }),
  ...leaves,
])
