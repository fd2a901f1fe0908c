/*
 * Turns what an App asks for into the words of the screen on which people decide. The client's
 * language tag is narrowed to one of four text languages, which picks both the fixed headings here
 * and the capability table. The name and the domains are checked on the way, and a bad one throws,
 * so a caller gets either a complete text or none.
 */
import { networkDomainSchema } from '../manifest/networkDomain.ts'
import { requestedLocale } from '../release/localeCandidates.ts'
import { localeDirection } from '../release/locales.ts'
import type { Capability } from '../vocabulary.ts'
import { CAPABILITY_TEXTS, type ConsentLocale } from './capabilityTexts.ts'
import { checkAppDisplayName } from './checkAppDisplayName.ts'

type Direction = ReturnType<typeof localeDirection>

export interface ConsentEntry {
  capability: Capability
  title: string
  description: string
  direction: Direction
}

export interface ConsentText {
  title: string
  requiredHeading: string
  optionalHeading: string
  required: ConsentEntry[]
  optional: ConsentEntry[]
  networkDomains: string[]
  /** For Apps that could carry away what is not their own. */
  warning?: string
  direction: Direction
}

interface ConsentRequest {
  /** The language of the client. */
  locale: string
  appName: string
  required: readonly Capability[]
  optional: readonly Capability[]
  networkDomains: readonly string[]
  riskTier: string
}

const fixedTexts: Record<
  ConsentLocale,
  { title: (name: string) => string; requiredHeading: string; optionalHeading: string; warning: string }
> = {
  en: {
    title: (name) => `Review permissions for ${name}`,
    requiredHeading: 'Required permissions',
    optionalHeading: 'Optional permissions',
    warning:
      'This is a high-risk permission combination. Review every permission and domain before continuing.',
  },
  'zh-CN': {
    title: (name) => `检查 ${name} 的权限`,
    requiredHeading: '必需权限',
    optionalHeading: '可选权限',
    warning: '这是高风险权限组合。继续前请逐项检查每个权限和域名。',
  },
  'zh-TW': {
    title: (name) => `檢查 ${name} 的權限`,
    requiredHeading: '必要權限',
    optionalHeading: '選用權限',
    warning: '這是高風險權限組合。繼續前請逐項檢查每個權限與網域。',
  },
  ar: {
    title: (name) => `مراجعة أذونات ${name}`,
    requiredHeading: 'الأذونات المطلوبة',
    optionalHeading: 'الأذونات الاختيارية',
    warning: 'هذه مجموعة أذونات عالية الخطورة. راجع كل إذن ونطاق قبل المتابعة.',
  },
}

/** The language in which consent is asked for. */
export function consentLocaleFor(tag: string): ConsentLocale {
  const locale = requestedLocale(tag)
  // Regions and scripts share a table: zh-HK and zh-Hant read Traditional Chinese, zh-SG and plain
  // zh read Simplified. Both patterns are anchored, so a Chinese tag that neither lists falls
  // through to English.
  if (/^zh-(?:TW|HK|Hant)$/.test(locale)) return 'zh-TW'
  if (/^zh(?:-(?:CN|SG|Hans))?$/.test(locale)) return 'zh-CN'
  return locale.startsWith('ar') ? 'ar' : 'en'
}

/** What a capability lets an App do, in the reader's language. */
export function localizeCapability(capability: Capability, tag: string): ConsentEntry {
  const [title, description] = CAPABILITY_TEXTS[consentLocaleFor(tag)][capability]
  return { capability, title, description, direction: localeDirection(requestedLocale(tag)) }
}

const mostDomains = 64

function cleanDomains(domains: readonly string[]): string[] {
  // safeParse keeps a result per domain instead of throwing, so a malformed domain and a list that
  // is too long end in the same error. The count is taken before duplicates go: 65 copies of one
  // domain are refused.
  const cleaned = domains.map((domain) => networkDomainSchema.safeParse(domain))
  if (domains.length > mostDomains || cleaned.some(({ success }) => !success)) {
    throw new Error('Invalid consent network domain')
  }
  // Duplicates can only be found after cleaning, which makes ' Example.ORG. ' and 'example.org'
  // equal. Every result has data by now, and the empty array is there for the type.
  return [...new Set(cleaned.flatMap(({ data }) => data ?? []))].sort()
}

/** All that people read before they let an App in. Throws for a name or domain that could mislead them. */
export function buildConsentText({
  locale,
  appName,
  required,
  optional,
  networkDomains,
  riskTier,
}: ConsentRequest): ConsentText {
  const { title, requiredHeading, optionalHeading, warning } = fixedTexts[consentLocaleFor(locale)]
  const describe = (capabilities: readonly Capability[]) =>
    [...new Set(capabilities)].map((capability) => localizeCapability(capability, locale))
  // A capability in both lists is shown as required only: with notes:create required, and
  // notes:create and ai:generate optional, the optional list holds just ai:generate. Below, a tier
  // other than 'high' spreads false, which leaves the warning key out altogether.
  return {
    title: title(checkAppDisplayName(appName)),
    requiredHeading,
    optionalHeading,
    required: describe(required),
    optional: describe(optional.filter((capability) => !required.includes(capability))),
    networkDomains: cleanDomains(networkDomains),
    ...(riskTier === 'high' && { warning }),
    direction: localeDirection(requestedLocale(locale)),
  }
}
