import { isChinese } from '../../texts/language.ts'

const chinese = {
  heading: '加密秘密分享',
  beforeReveal: '只有点击显示后才会消耗一次查看次数并解密内容。',
  afterReveal: '内容已解密。离开页面后不会保留。',
  afterHiding: '已隐藏。大多数链接只能打开一次：如果无法再次打开，请向对方索取新链接。',
  reveal: '显示秘密',
  missing: '链接中没有有效的分享令牌。',
  gone: '这个分享已过期、被撤销或已达到查看次数。',
  failed: '暂时无法显示这个秘密。',
  username: '用户名',
  copyUsername: '复制用户名',
  password: '密码',
  copyPassword: '复制密码',
  website: '网站',
  copyWebsite: '复制网址',
  notes: '备注',
  hide: '隐藏',
}

export type SecretTexts = typeof chinese

const english: SecretTexts = {
  heading: 'Encrypted secret share',
  beforeReveal: 'A view is consumed and decrypted only after you choose Reveal.',
  afterReveal: 'Decrypted for this view. It is not retained after you leave.',
  afterHiding: 'Hidden. Most links open only once: if this one does not open again, ask for a new one.',
  reveal: 'Reveal secret',
  missing: 'This link does not contain a valid share token.',
  gone: 'This share expired, was revoked, or reached its view limit.',
  failed: 'This secret could not be revealed.',
  username: 'Username',
  copyUsername: 'Copy username',
  password: 'Password',
  copyPassword: 'Copy password',
  website: 'Website',
  copyWebsite: 'Copy website',
  notes: 'Notes',
  hide: 'Hide',
}

/** In the browser's language: recipients have no language setting here. */
export const secretTexts = () => (isChinese(navigator.language) ? chinese : english)
