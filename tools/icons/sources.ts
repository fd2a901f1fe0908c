/**
 * Where each drawing comes from: a file of the outline set, or a path of our own. After a change run
 * `npx node tools/icons/draw.ts`. A new drawing is animated too; src/ui/icons/motion/motions.ts says how.
 *
 * Many icons rest on the last frame of an animation and show the flat drawing until that has loaded. Where
 * those two go by different names they are one drawing here, or the picture would jump at every first sight:
 * "compass" stands in for the globe, "activity" for the sun, "history" for the clock, "file-upload" for the
 * upload arrow.
 */
export const flatSources = {
  activity: 'sun',
  add: 'plus',
  'ai-flat': 'sparkles',
  analytics: 'chart-no-axes-column',
  archive: 'archive',
  'arrow-down': 'arrow-down',
  'arrow-left': 'arrow-left',
  'arrow-right': 'arrow-right',
  'arrow-up': 'arrow-up',
  'arrow-up-right': 'arrow-up-right',
  at: 'at-sign',
  audio: 'audio-lines',
  billing: 'shopping-bag',
  bookmark: 'bookmark',
  calendar: 'calendar',
  camera: 'camera',
  chat: 'message-circle',
  'chat-add': 'message-circle-plus',
  check: 'check',
  'chevron-down': 'chevron-down',
  'chevron-left': 'chevron-left',
  'chevron-right': 'chevron-right',
  'chevron-up': 'chevron-up',
  circle: 'circle',
  clock: 'clock',
  close: 'x',
  cloud: 'cloud',
  code: 'code',
  'collapse-diagonal': 'minimize-2',
  compass: 'globe',
  copy: 'copy',
  crown: 'crown',
  database: 'database',
  document: 'file-text',
  download: 'download',
  edit: 'square-pen',
  'editor-list-bullet': 'list',
  equation: 'radical',
  'expand-diagonal': 'maximize-2',
  eye: 'eye',
  'eye-off': 'eye-off',
  'file-download': 'download',
  'file-minus': 'circle-minus',
  'file-upload': 'upload',
  filter: 'funnel',
  folder: 'folder',
  grid: 'layout-grid',
  hashtag: 'hash',
  heart: 'heart',
  history: 'clock',
  home: 'house',
  image: 'image',
  info: 'info',
  key: 'key-round',
  keyboard: 'keyboard',
  language: 'languages',
  lightning: 'zap',
  link: 'link',
  logout: 'log-out',
  menu: 'menu',
  message: 'message-square',
  microphone: 'mic',
  more: 'ellipsis',
  move: 'move',
  notification: 'bell',
  palette: 'palette',
  paperclip: 'paperclip',
  pause: 'pause',
  phone: 'smartphone',
  pin: 'pin',
  play: 'play',
  refresh: 'refresh-cw',
  scan: 'scan',
  search: 'search',
  send: 'send',
  settings: 'settings',
  share: 'share-2',
  'shield-check': 'shield-check',
  sidebar: 'panel-left',
  'status-dot': 'badge-check',
  stop: 'M7 5h10a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2z',
  tag: 'tag',
  transfer: 'arrow-left-right',
  trash: 'trash-2',
  unlink: 'unlink',
  upload: 'upload',
  user: 'user-round',
  // Every id that ends here today means several people, not a new one.
  'user-add': 'users-round',
  view: 'sliders-horizontal',
  warning: 'triangle-alert',
}

/** Drawings used only in animations, which load with them. */
export const animatedSources = {
  companion: 'paw-print',
  computer: 'monitor',
  dark: 'moon',
  plugin: 'puzzle',
  read: 'file-text-sparkles',
  'search-ai': 'search-sparkles',
  tools: 'wrench',
  write: 'pencil-sparkles',
}

const turned = (shape: string, turns: number) =>
  Array.from({ length: turns }, (_, turn) => {
    const rotation = turn === 0 ? '' : ` transform="rotate(${(turn * 360) / turns} 12 12)"`
    return `<path${rotation} d="${shape}"/>`
  }).join('')

/**
 * Marks by their file in the brand set. It has dropped three that people still look for, and writes out the
 * name of a fourth: those are drawn.
 */
export const brandSources = {
  'brand-apple': 'apple',
  'brand-brave': 'brave',
  'brand-coinbase': '<path d="M17.9 13a6 6 0 1 1 0-2h6.05a12 12 0 1 0 0 2z"/>',
  'brand-discord': 'discord',
  'brand-evernote': 'evernote',
  'brand-facebook': 'facebook',
  'brand-github': 'github',
  'brand-google': 'google',
  'brand-googlekeep': 'googlekeep',
  'brand-instagram': 'instagram',
  'brand-joplin': 'joplin',
  'brand-line': 'line',
  'brand-markdown': 'markdown',
  'brand-microsoftonenote':
    '<path fill-rule="evenodd" d="M2 6h10a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H2a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2zm2 9h1.7v-3.7L8.3 15H10V9H8.3v3.7L5.7 9H4z"/>' +
    '<path d="M6 4.5A2.5 2.5 0 0 1 8.5 2h13A2.5 2.5 0 0 1 24 4.5v15a2.5 2.5 0 0 1-2.5 2.5h-13A2.5 2.5 0 0 1 6 19.5h1.7a.8.8 0 0 0 .8.8H19V3.7H8.5a.8.8 0 0 0-.8.8z"/>',
  'brand-notion': 'notion',
  'brand-obsidian': 'obsidian',
  'brand-openai': `<g fill="none" stroke="currentColor" stroke-width="1.7" stroke-linejoin="round">${turned('M12.8 4.5A3.5 3.5 0 0 0 6 5.7v5.2l6 3.46', 6)}</g>`,
  'brand-roamresearch': 'roamresearch',
  'brand-slack': turned(
    'M5 15.2a2.5 2.5 0 1 1-2.5-2.5H5zM6.3 15.2a2.5 2.5 0 0 1 5 0v6.3a2.5 2.5 0 0 1-5 0z',
    4,
  ),
  'brand-spotify': 'spotify',
  'brand-twitch': 'twitch',
  'brand-x': 'x',
}
