import type { SemanticKey } from './flatIconNames.ts'

/** Icon ids of brands, whose icons are never animated. */
export const brandIconIds = new Map([
  ['simple-icons:apple', 'brand-apple'],
  ['vscode-icons:file-type-applescript', 'brand-apple'],
  ['logos:brave', 'brand-brave'],
  ['simple-icons:coinbase', 'brand-coinbase'],
  ['logos:discord-icon', 'brand-discord'],
  ['logos:facebook', 'brand-facebook'],
  ['mdi:github', 'brand-github'],
  ['skill-icons:github-dark', 'brand-github'],
  ['flat-color-icons:google', 'brand-google'],
  ['logos:google-icon', 'brand-google'],
  ['google', 'brand-google'],
  ['logos:google-keep', 'brand-googlekeep'],
  ['simple-icons:evernote', 'brand-evernote'],
  ['skill-icons:instagram', 'brand-instagram'],
  ['simple-icons:joplin', 'brand-joplin'],
  ['simple-icons:line', 'brand-line'],
  ['logos:markdown', 'brand-markdown'],
  ['simple-icons:microsoftonenote', 'brand-microsoftonenote'],
  ['logos:notion-icon', 'brand-notion'],
  ['logos:obsidian-icon', 'brand-obsidian'],
  ['simple-icons:openai', 'brand-openai'],
  ['simple-icons:roamresearch', 'brand-roamresearch'],
  ['logos:slack-icon', 'brand-slack'],
  ['logos:spotify-icon', 'brand-spotify'],
  ['logos:twitch', 'brand-twitch'],
  ['skill-icons:twitter', 'brand-x'],
])

/** The animations, by the meaning of an icon id. */
export const iconAnimationNames = new Map<SemanticKey, string>([
  ['update', 'upload'],
  ['send', 'send'],
  ['lightning', 'quenzo'],
  ['document', 'notes'],
  ['companion', 'companion'],
  ['archive', 'archive'],
  ['settings', 'settings'],
  ['share', 'share'],
  ['notification', 'notification'],
  ['language', 'language'],
  ['search', 'search'],
  ['filter', 'filter'],
  ['view', 'view'],
  ['trash', 'trash'],
  ['edit', 'edit'],
  ['expand', 'expand'],
  ['grid', 'view-grid'],
  ['list', 'view-list'],
  ['upload', 'upload'],
  ['history', 'clock'],
  ['clock', 'clock'],
  ['refresh', 'refresh'],
  ['stop', 'stop'],
  ['square', 'stop'],
  ['world', 'world'],
  ['chat', 'chat'],
  ['logout', 'logout'],
])

/** The animations of the AI assistant's icons. */
export const aiMotionNames = new Map<SemanticKey, string>([
  ['chat-add', 'actions/chat-add'],
  ['history', 'actions/clock'],
  ['ai', 'ai/sparkles'],
  ['tools', 'actions/tools'],
  ['edit', 'ai/write'],
  ['document', 'ai/read'],
  ['search', 'ai/search'],
  ['world', 'ai/search'],
  ['chat', 'ai'],
  ['settings', 'actions/settings'],
  ['microphone', 'actions/microphone'],
  ['image', 'actions/image'],
  ['paperclip', 'actions/link'],
])

/** The animations of the navigation entries. */
export const navigationIconNames = new Map([
  ['quenzo', 'quenzo'],
  ['notes', 'notes'],
  ['ai', 'ai'],
  ['analytics', 'analytics'],
  ['resources', 'resources'],
  ['plugin-marketplace', 'marketplace'],
  ['trash', 'trash'],
])

export const navigationIconName = (key: string) => navigationIconNames.get(key) ?? null
