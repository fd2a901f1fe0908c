import { entityReferenceSchema } from '../../../contracts/entityReference.ts'
import { emptyText, type MarkdownRules, voidElement } from './MarkdownRule.ts'

const unsupported = '[Unsupported App content]'

/** An App block that names no entity properly is replaced by a text: nothing could ever open it. */
export const appBlockMarkdownRules = (): MarkdownRules => ({
  'app-block': {
    read({ appId, entityId, typeKey, schemaVersion = '', fallbackTitle, fallbackSummary }) {
      const reference = entityReferenceSchema.safeParse({
        appId,
        entityId,
        typeKey,
        schemaVersion: /^\d+$/.test(schemaVersion) ? Number(schemaVersion) : schemaVersion,
        fallback: { title: fallbackTitle, ...(fallbackSummary && { summary: fallbackSummary }) },
      })
      return reference.success
        ? { type: 'app-block', ...reference.data, children: emptyText() }
        : { type: 'p', children: [{ text: unsupported }] }
    },
    write({ appId, entityId, typeKey, schemaVersion, fallback }) {
      const reference = entityReferenceSchema.safeParse({ appId, entityId, typeKey, schemaVersion, fallback })
      if (!reference.success) return [{ type: 'paragraph', children: [{ type: 'text', value: unsupported }] }]
      const { title, summary } = reference.data.fallback
      return voidElement('app-block', {
        appId,
        entityId,
        typeKey,
        schemaVersion,
        fallbackTitle: title,
        fallbackSummary: summary || undefined,
      })
    },
  },
})
