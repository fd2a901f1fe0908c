interface ProviderTemplate {
  /** Also the provider's id. */
  key: string
  name: string
  icon?: string
}

export const customTemplate = 'custom'

export const ssoProviderTemplates: readonly ProviderTemplate[] = [
  { key: customTemplate, name: 'Custom Provider' },
  { key: 'github', name: 'GitHub', icon: 'skill-icons:github-dark' },
  { key: 'google', name: 'Google', icon: 'logos:google-icon' },
  { key: 'facebook', name: 'Facebook', icon: 'logos:facebook' },
  { key: 'apple', name: 'Apple', icon: 'vscode-icons:file-type-applescript' },
  { key: 'spotify', name: 'Spotify', icon: 'logos:spotify-icon' },
  { key: 'discord', name: 'Discord', icon: 'logos:discord-icon' },
  { key: 'twitter', name: 'Twitter', icon: 'skill-icons:twitter' },
  { key: 'slack', name: 'Slack', icon: 'logos:slack-icon' },
  { key: 'twitch', name: 'Twitch', icon: 'logos:twitch' },
  { key: 'line', name: 'LINE', icon: 'simple-icons:line' },
  { key: 'instagram', name: 'Instagram', icon: 'skill-icons:instagram' },
  { key: 'coinbase', name: 'Coinbase', icon: 'simple-icons:coinbase' },
  { key: 'yandex', name: 'Yandex', icon: 'vscode-icons:file-type-yandex' },
]
