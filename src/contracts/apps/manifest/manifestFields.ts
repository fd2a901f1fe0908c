import * as z from 'zod/mini'
import {
  appIdSchema,
  artifactPath,
  capabilityList,
  hasNoCredentials,
  httpsUrl,
  integerOf,
  isDistinct,
  localeKey,
  type RuleIssue,
  rules,
  semanticVersion,
  setOf,
  stableIdentifier,
  textOf,
} from '../schemaParts.ts'
import { commandSurfaces, viewSurfaces } from '../vocabulary.ts'
import { customViewSchema } from './customView.ts'
import { dataTypeSchema } from './dataType.ts'
import { networkDomainSchema } from './networkDomain.ts'

const mediaUrl = httpsUrl(2048, 'marketplace media must use HTTPS without credentials', hasNoCredentials)

const redirectUri = httpsUrl(
  2048,
  'must be an exact HTTPS redirect URI without credentials, query, or fragment',
  (url) => hasNoCredentials(url) && !/[?#]/.test(url.href),
)

const locale = textOf(2, 35).check(
  z.refine((tag) => {
    try {
      return Intl.getCanonicalLocales(tag).length === 1
    } catch {
      return false
    }
  }, 'must be a BCP 47 locale identifier'),
)
const canonicalLocale = z.pipe(
  locale,
  z.transform((tag: string) => Intl.getCanonicalLocales(tag)[0] ?? tag),
)

/** Reports optional capabilities that are required too. */
const findRepeated = (
  member: string,
  required: readonly string[],
  optional: readonly string[],
): RuleIssue[] =>
  optional.flatMap((capability, index) =>
    required.includes(capability)
      ? { path: [member, index], message: 'a capability cannot be both required and optional' }
      : [],
  )

const target = z.optional(
  z
    .strictObject({
      entry: artifactPath,
      minHostVersion: semanticVersion,
      minRuntimeApi: z.optional(semanticVersion),
      permissions: z._default(capabilityList, []),
      optionalPermissions: z._default(capabilityList, []),
    })
    .check(
      rules(({ permissions, optionalPermissions }) =>
        findRepeated('optionalPermissions', permissions, optionalPermissions),
      ),
    ),
)

const permissionsSchema = z
  .strictObject({
    required: z._default(capabilityList, ['data:own:read', 'data:own:write']),
    optional: z._default(capabilityList, []),
  })
  .check(rules(({ required, optional }) => findRepeated('optional', required, optional)))

const iconSchema = z.strictObject({
  id: textOf(8, 128).check(z.regex(/^custom:[a-z\d]+(?:-[a-z\d]+)*$/)),
  source: artifactPath.check(z.regex(/\.svg$/i, 'custom icons must use an SVG source')),
  mode: z._default(z.enum(['monochrome', 'multicolor']), 'monochrome'),
  license: z.strictObject({
    name: textOf(1, 120),
    source: httpsUrl(500, 'license source must use HTTPS'),
    attribution: z.optional(textOf(1, 500)),
  }),
})

const commandSchema = z.strictObject({
  id: stableIdentifier,
  titleKey: localeKey,
  requires: z._default(capabilityList, []),
  agentCallable: z._default(z.boolean(), false),
})

const entry = {
  id: stableIdentifier,
  handler: stableIdentifier,
  titleKey: localeKey,
  group: z.optional(stableIdentifier),
  order: z._default(integerOf(-1000, 1000), 0),
}

const iconName = textOf(3, 128).check(
  z.regex(
    /^(?:app|home|radio|music|timer|[a-z\d]+(?:-[a-z\d]+)*:[a-z\d]+(?:-[a-z\d]+)*)$/,
    'must be a built-in icon name or have the form collection:name or custom:name',
  ),
)

const needView: readonly string[] = ['app/toolbar', 'ai/tool']

const viewEntry = z
  .strictObject({
    ...entry,
    kind: z.literal('view'),
    surface: z.enum(viewSurfaces),
    viewId: z.optional(stableIdentifier),
    icon: z._default(iconName, 'app'),
    typeKeys: z._default(setOf(stableIdentifier, 64), []),
  })
  .check(
    rules(({ surface, viewId, typeKeys }) => {
      const issues: RuleIssue[] = []
      if (typeKeys.length > 0 && surface !== 'app/card' && surface !== 'search/result') {
        const message = 'type filters are only valid for app/card and search/result views'
        issues.push({ path: ['typeKeys'], message })
      }
      if (needView.includes(surface) && !viewId) {
        issues.push({ path: ['viewId'], message: 'toolbar and AI tool views require a custom UI view ID' })
      }
      if (viewId && !needView.includes(surface) && surface !== 'sidebar') {
        const message = 'custom UI view IDs are only valid for app/toolbar, ai/tool, or sidebar'
        issues.push({ path: ['viewId'], message })
      }
      return issues
    }),
  )

const commandEntry = z.strictObject({
  ...entry,
  kind: z.literal('command'),
  surface: z.enum(commandSurfaces),
})

const listOf = <T extends z.core.SomeType>(item: T, most: number) => z.array(item).check(z.maxLength(most))

/** Each field by itself. What holds between them is in `refineManifest`. */
export const manifestFields = z.strictObject({
  appId: appIdSchema,
  version: semanticVersion,
  minRuntimeApi: semanticVersion,
  source: z.strictObject({
    repository: z.url().check(z.startsWith('https://', 'must use HTTPS')),
    revision: z
      .string()
      .check(z.regex(/^[\da-f]{40,64}$/i, 'must be an immutable source revision'), z.toLowerCase()),
  }),
  license: textOf(1, 80).check(z.regex(/^[A-Za-z\d\-.+() ]+$/, 'must be an SPDX license expression')),
  contentHash: z
    .string()
    .check(z.regex(/^sha256:[\da-f]{64}$/i, 'must be a SHA-256 content digest'), z.toLowerCase()),
  listing: z.strictObject({
    nameKey: localeKey,
    summaryKey: localeKey,
    descriptionKey: localeKey,
    media: z.optional(
      z.strictObject({ iconUrl: z.optional(mediaUrl), bannerUrls: z._default(listOf(mediaUrl, 4), []) }),
    ),
  }),
  icons: z._default(listOf(iconSchema, 32), []),
  targets: z
    .strictObject({ web: target, desktop: target, android: target, ios: target, browser: target })
    .check(z.refine((all) => Object.values(all).some(Boolean), 'at least one explicit target is required')),
  ui: z.strictObject({
    minComponentsVersion: semanticVersion,
    minTokensVersion: semanticVersion,
    customViews: z._default(listOf(customViewSchema, 16), []),
  }),
  locales: z.strictObject({
    default: canonicalLocale,
    supported: z
      .array(canonicalLocale)
      .check(z.minLength(1), z.maxLength(64), z.refine(isDistinct, 'must not contain duplicates')),
  }),
  permissions: z._default(permissionsSchema, { required: ['data:own:read', 'data:own:write'], optional: [] }),
  network: z._default(z.strictObject({ domains: setOf(networkDomainSchema, 64) }), { domains: [] }),
  oauth: z._default(z.strictObject({ redirectUris: setOf(redirectUri, 16) }), { redirectUris: [] }),
  dataTypes: z._default(listOf(dataTypeSchema, 64), []),
  commands: z._default(listOf(commandSchema, 128), []),
  contributes: z._default(
    z.strictObject({
      items: z._default(listOf(z.discriminatedUnion('kind', [commandEntry, viewEntry]), 128), []),
    }),
    { items: [] },
  ),
  activationEvents: z._default(listOf(textOf(1, 160), 128), []),
})

/** What an App says about itself: who it is, what it brings, and what it asks for. */
export type AppManifest = z.output<typeof manifestFields>
