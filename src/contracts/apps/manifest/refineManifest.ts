import type { RuleIssue } from '../schemaParts.ts'
import { networkCapabilities } from '../vocabulary.ts'
import type { AppManifest } from './manifestFields.ts'

/** All capabilities that an App may ask for, on any target. */
function declaredCapabilities({ permissions, targets }: AppManifest): Set<string> {
  const ofTargets = Object.values(targets).flatMap((target) =>
    target ? [...target.permissions, ...target.optionalPermissions] : [],
  )
  return new Set([...permissions.required, ...permissions.optional, ...ofTargets])
}

function findDuplicates<T>(list: readonly T[], member: keyof T & string, path: string[], message: string) {
  const values = list.map((item) => item[member])
  return values.flatMap((value, index): RuleIssue[] =>
    values.indexOf(value) < index ? [{ path: [...path, index, member], message }] : [],
  )
}

function localeIssues({ locales }: AppManifest): RuleIssue[] {
  const issues: RuleIssue[] = []
  if (!locales.supported.includes('en')) {
    const message = 'English must be included as the security and listing fallback'
    issues.push({ path: ['locales', 'supported'], message })
  }
  if (!locales.supported.includes(locales.default)) {
    const message = 'default locale must be included in supported locales'
    issues.push({ path: ['locales', 'default'], message })
  }
  return issues
}

function entryIssues({ contributes: { items }, commands, icons, ui }: AppManifest): RuleIssue[] {
  return items.flatMap((item, index): RuleIssue[] => {
    const issueAt = (member: string, message: string) => ({
      path: ['contributes', 'items', index, member],
      message,
    })
    const issues: RuleIssue[] = []
    if (items.findIndex(({ id }) => id === item.id) < index)
      issues.push(issueAt('id', 'duplicate contribution ID'))
    if (item.kind === 'command') {
      if (!commands.some(({ id }) => id === item.handler)) {
        issues.push(issueAt('handler', 'command contribution references an undeclared command'))
      }
      return issues
    }
    if (item.viewId && !ui.customViews.some(({ id }) => id === item.viewId)) {
      issues.push(issueAt('viewId', 'contribution references an undeclared custom UI view'))
    }
    if (item.icon.startsWith('custom:') && !icons.some(({ id }) => id === item.icon)) {
      issues.push(issueAt('icon', 'contribution references an undeclared custom icon'))
    }
    return issues
  })
}

const commandEvent = 'onCommand:'

const activationIssues = ({ activationEvents, commands }: AppManifest): RuleIssue[] =>
  activationEvents.flatMap((event, index) =>
    event.startsWith(commandEvent) && !commands.some(({ id }) => id === event.slice(commandEvent.length))
      ? { path: ['activationEvents', index], message: 'activation event references an undeclared command' }
      : [],
  )

const typeFilterIssues = ({ contributes, dataTypes }: AppManifest): RuleIssue[] =>
  contributes.items.flatMap((item, index) =>
    (item.kind === 'view' ? item.typeKeys : []).flatMap((typeKey, place) =>
      dataTypes.some((type) => type.typeKey === typeKey)
        ? []
        : {
            path: ['contributes', 'items', index, 'typeKeys', place],
            message: 'view contribution references an undeclared data type',
          },
    ),
  )

function capabilityIssues(manifest: AppManifest): RuleIssue[] {
  const declared = declaredCapabilities(manifest)
  const issues = manifest.commands.flatMap(({ requires }, index): RuleIssue[] =>
    requires.flatMap((capability, place) =>
      declared.has(capability)
        ? []
        : {
            path: ['commands', index, 'requires', place],
            message: 'command requires a capability not declared by the App',
          },
    ),
  )
  const callsNetwork = networkCapabilities.some((capability) => declared.has(capability))
  const hasDomains = manifest.network.domains.length > 0
  if (callsNetwork === hasDomains) return issues
  const message = callsNetwork
    ? 'network capabilities require at least one declared domain'
    : 'declared domains require a network capability'
  return [...issues, { path: ['network', 'domains'], message }]
}

/** Finds what contradicts itself in a manifest. */
export const refineManifest = (manifest: AppManifest): RuleIssue[] => [
  ...localeIssues(manifest),
  ...findDuplicates(manifest.commands, 'id', ['commands'], 'duplicate command ID'),
  ...findDuplicates(manifest.icons, 'id', ['icons'], 'duplicate custom icon ID'),
  ...findDuplicates(manifest.ui.customViews, 'id', ['ui', 'customViews'], 'duplicate custom UI view ID'),
  ...entryIssues(manifest),
  ...activationIssues(manifest),
  ...findDuplicates(manifest.dataTypes, 'typeKey', ['dataTypes'], 'duplicate data type key'),
  ...typeFilterIssues(manifest),
  ...capabilityIssues(manifest),
]
