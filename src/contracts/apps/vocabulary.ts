/** What an App can run on. This client is "web". */
export const APP_TARGETS = ['web', 'desktop', 'android', 'ios', 'browser'] as const

export type AppTarget = (typeof APP_TARGETS)[number]

/** Everything that an App can be allowed to do. */
export const CAPABILITIES = [
  'data:own:read',
  'data:own:write',
  'state:own:read',
  'state:own:write',
  'assets:own:read',
  'assets:own:write',
  'secrets:own:read',
  'secrets:own:write',
  'secrets:share',
  'notes:create',
  'notes:read:current',
  'notes:read:selected',
  'notes:read:all',
  'notes:update:current',
  'notes:update:selected',
  'notes:trash',
  'search:index:lexical',
  'search:index:semantic',
  'ai:generate',
  'ai:embedding',
  'ai:transcription',
  'network:http',
  'network:stream',
  'provider:connect',
  'background:recipes',
  'background:scheduled',
  'device:geolocation',
  'device:notifications',
  'companion:activity',
  'files:selected',
  'browser:active-tab',
  'telemetry:anonymous',
  'telemetry:diagnostics',
] as const

export type Capability = (typeof CAPABILITIES)[number]

/** The rights that lead to something. The others can be asked for and granted, but there is no call that uses them. */
export const workingCapabilities: readonly Capability[] = [
  'data:own:read',
  'data:own:write',
  'state:own:read',
  'state:own:write',
  'assets:own:read',
  'assets:own:write',
  'secrets:own:read',
  'secrets:own:write',
  'secrets:share',
  'search:index:lexical',
  'ai:generate',
  'network:http',
  'network:stream',
  'device:notifications',
  'companion:activity',
]

/** An App with one of these names the domains that it calls. */
export const networkCapabilities: readonly Capability[] = ['network:http', 'network:stream']

/** The places in a client where Apps may add entries. */
export const CONTRIBUTION_SURFACES = [
  'sidebar',
  'settings',
  'sync/action',
  'note/context-menu',
  'note/card',
  'editor/toolbar',
  'editor/block',
  'ai/tool',
  'app/toolbar',
  'app/card',
  'search/result-action',
  'search/result',
  'browser/context-menu',
] as const

export type ContributionSurface = (typeof CONTRIBUTION_SURFACES)[number]

/** Surfaces whose entries run a command. */
export const commandSurfaces = [
  'sidebar',
  'settings',
  'sync/action',
  'note/context-menu',
  'editor/toolbar',
  'app/toolbar',
  'search/result-action',
  'browser/context-menu',
] as const satisfies ContributionSurface[]

/** Surfaces whose entries show something. */
export const viewSurfaces = [
  'sidebar',
  'settings',
  'note/card',
  'editor/block',
  'ai/tool',
  'app/toolbar',
  'app/card',
  'search/result',
] as const satisfies ContributionSurface[]
