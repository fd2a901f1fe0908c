// zod/mini, because the client validates Apps too, and loads this on demand.
import * as z from 'zod/mini'
import { semanticVersionPattern } from './semanticVersion.ts'
import { CAPABILITIES } from './vocabulary.ts'

/** A violated rule between several fields. */
export interface RuleIssue {
  path: (string | number)[]
  message: string
}

/** Reports what a function finds wrong with a value whose fields are valid. */
export const rules = <T>(findIssues: (value: T) => RuleIssue[]) =>
  z.superRefine<T>((value, context) => {
    for (const issue of findIssues(value)) context.addIssue({ code: 'custom', ...issue })
  })

export const textOf = (least: number, most: number) => z.string().check(z.minLength(least), z.maxLength(most))

export const integerOf = (least: number, most: number) => z.int().check(z.gte(least), z.lte(most))

export const stableIdentifier = textOf(1, 96).check(
  z.regex(/^[a-z][a-z0-9]*(?:[.-][a-z0-9]+)*$/, 'must be a stable lowercase identifier'),
)

export const appIdSchema = stableIdentifier.check(
  z.refine((id) => id.includes('.'), 'must use a reverse-domain App ID'),
)

export const localeKey = textOf(1, 160).check(
  z.regex(/^[\w-]+(?:\.[\w-]+)*$/, 'must be a locale resource key'),
)

export const semanticVersion = z
  .string()
  .check(z.regex(semanticVersionPattern, 'must be a complete semantic version such as 1.2.0'))

export const artifactPath = textOf(1, 512).check(
  z.refine(
    (path) => !path.startsWith('/') && !/[\\?#]/.test(path) && !path.split('/').includes('..'),
    'must be an artifact-relative path without traversal',
  ),
)

export const sha256Hex = z.string().check(z.regex(/^[0-9a-f]{64}$/))

/** An HTTPS address of limited length. The further rule sees the parsed address. */
export const httpsUrl = (most: number, message: string, isAllowed: (url: URL) => boolean = () => true) =>
  z.string().check(
    z.maxLength(most),
    z.refine((text) => {
      const url = URL.canParse(text) ? new URL(text) : undefined
      return url?.protocol === 'https:' && isAllowed(url)
    }, message),
  )

export const hasNoCredentials = ({ username, password }: URL) => !username && !password

export const isDistinct = (values: readonly unknown[]) => new Set(values).size === values.length

/** A list without duplicates. */
export const setOf = <T extends z.core.SomeType>(item: T, most: number) =>
  z.array(item).check(z.maxLength(most), z.refine(isDistinct, 'must not contain duplicates'))

export const capabilitySchema = z.enum(CAPABILITIES)

export const capabilityList = setOf(capabilitySchema, 64)
