import type { TextPair } from '../../../texts/textPair.ts'

export interface ReleaseChange {
  /** Unique within its release. */
  id: string
  type: 'feature' | 'improvement' | 'fix' | 'maintenance'
  title: TextPair
  description?: TextPair
}

export interface ProductRelease {
  version: string
  /** In UTC, "2026-12-27". */
  date: string
  changes: readonly ReleaseChange[]
}

/** What has changed for users, newest first. The first version is `appVersion`. */
export const productReleases: { releases: readonly ProductRelease[] } = {
  releases: [
    {
      version: '1.0.124',
      date: '2026-12-27',
      changes: [
        {
          id: 'agents',
          type: 'feature',
          title: {
            zh: '让 AI 智能体在你的电脑上工作，也可以从手机发起和查看',
            en: 'Let an agent work on your computer, and start and watch it from your phone',
          },
          description: {
            zh: '需要桌面应用。在设置的“AI”中允许其他设备访问。',
            en: 'It needs the desktop application. Let other devices in there, in Settings, “AI”.',
          },
        },
        {
          id: 'selected-text',
          type: 'feature',
          title: {
            zh: '在任何应用中选中文字，即可翻译、复制或提问',
            en: 'Select text in any application to translate it, copy it or ask about it',
          },
          description: {
            zh: '在桌面应用的设置“快捷键”中开启。',
            en: 'Switch it on in the desktop application, in Settings, “Shortcuts”.',
          },
        },
        {
          id: 'apps',
          type: 'feature',
          title: {
            zh: '应用市场：添加小应用，每个应用只能做你允许的事',
            en: 'Apps: add small programs, each of which may do only what you allow',
          },
          description: {
            zh: '入口在侧边栏。在“开发者”中可以制作自己的应用。',
            en: 'You find them in the sidebar. Under “Developers” you make your own.',
          },
        },
        {
          id: 'companions',
          type: 'feature',
          title: {
            zh: '领养一只萌伴，它会随着你写下的内容长大',
            en: 'Adopt a companion, which grows with all that you write',
          },
          description: { zh: '入口在用户菜单的“萌伴”。', en: 'You find it under “Companions” in your menu.' },
        },
        {
          id: 'music',
          type: 'feature',
          title: {
            zh: '切换页面时，笔记里的音乐会继续播放',
            en: 'Songs in your notes play on while you move about',
          },
        },
        {
          id: 'assistant',
          type: 'feature',
          title: {
            zh: '向 AI 助手提问，并让它参考你的笔记和图片',
            en: 'Ask the assistant, with your notes and pictures at hand',
          },
        },
        {
          id: 'own-models',
          type: 'feature',
          title: {
            zh: '连接你已付费的 AI，或在自己电脑上运行的模型',
            en: 'Connect the AI that you already pay for, or one that runs at home',
          },
          description: { zh: '在设置的“AI”中连接。', en: 'You find this in Settings, “AI”.' },
        },
        {
          id: 'ai-writing',
          type: 'feature',
          title: {
            zh: '让 AI 续写、修改或点评笔记，是否采纳由你决定',
            en: 'Let AI continue, correct or comment on a note: only what you accept becomes part of it',
          },
          description: { zh: '在编辑器中按 Ctrl+J 或 ⌘J。', en: 'Press Ctrl+J or ⌘J in the editor.' },
        },
        {
          id: 'search-by-meaning',
          type: 'feature',
          title: {
            zh: '按意思查找笔记，不必记得原话',
            en: 'Find notes by what they mean, not only by their words',
          },
        },
        {
          id: 'web-search',
          type: 'feature',
          title: {
            zh: '让 AI 在需要时搜索网页',
            en: 'Let AI search the web when it needs to',
          },
        },
        {
          id: 'requests',
          type: 'feature',
          title: {
            zh: '提出功能建议、投票，并查看路线图',
            en: 'Suggest features, vote on them and follow the roadmap',
          },
          description: { zh: '入口在侧边栏底部。', en: 'You find this at the bottom of the sidebar.' },
        },
        {
          id: 'feedback',
          type: 'feature',
          title: {
            zh: '在任何页面反馈问题，或指出翻译不当的文字',
            en: 'Report a problem, or point at a text that is badly translated',
          },
        },
        {
          id: 'release-notes',
          type: 'feature',
          title: {
            zh: '更新日志：看看每个版本带来了什么',
            en: 'Release notes: see what each version has brought',
          },
        },
        {
          id: 'about',
          type: 'feature',
          title: {
            zh: '设置中的“关于”：版本、第三方许可与缓存清理',
            en: 'Settings, “About”: versions, licenses, and a way to clear the cache',
          },
        },
        {
          id: 'administration',
          type: 'feature',
          title: {
            zh: '管理员可以在设置中管理账户、注册、登录方式和代理',
            en: 'Administrators look after accounts, registration, sign-in providers and the proxy',
          },
        },
      ],
    },
    {
      version: '1.0.123',
      date: '2026-12-27',
      changes: [
        {
          id: 'settings',
          type: 'feature',
          title: {
            zh: '全新的设置：主题、字体、语言和导航，改动立即生效',
            en: 'New settings: theme, fonts, language and navigation change at once',
          },
        },
        {
          id: 'two-factor',
          type: 'feature',
          title: { zh: '用两步验证保护登录', en: 'Protect your sign-in with a second factor' },
        },
        {
          id: 'access-tokens',
          type: 'feature',
          title: {
            zh: '用访问令牌让其他程序读写你的笔记',
            en: 'Give programs access to your notes with tokens, and take it back',
          },
        },
      ],
    },
    {
      version: '1.0.122',
      date: '2026-12-27',
      changes: [
        {
          id: 'blog',
          type: 'feature',
          title: {
            zh: '在自己的公开博客上发布笔记',
            en: 'Publish notes on a public blog of your own',
          },
        },
        {
          id: 'hub',
          type: 'feature',
          title: {
            zh: '在广场阅读并关注其他人的公开笔记',
            en: 'Read and follow the public notes of others in the hub',
          },
        },
        {
          id: 'share-links',
          type: 'feature',
          title: {
            zh: '用链接分享笔记，可设置密码和有效期',
            en: 'Share a note by a link, with a password and an end if you like',
          },
        },
      ],
    },
    {
      version: '1.0.121',
      date: '2026-12-27',
      changes: [
        {
          id: 'export',
          type: 'feature',
          title: {
            zh: '把全部笔记连同其中的文件导出为 Markdown',
            en: 'Take all your notes with you as Markdown, with the files in them',
          },
        },
        {
          id: 'single-notes',
          type: 'feature',
          title: {
            zh: '把单篇笔记保存为网页、PDF、图片、Word 或 Markdown',
            en: 'Save a single note as a page, PDF, picture, Word or Markdown file',
          },
        },
        {
          id: 'import',
          type: 'feature',
          title: {
            zh: '从其他笔记应用导入，并可撤销',
            en: 'Bring notes along from other programs, and undo it if you change your mind',
          },
        },
      ],
    },
    {
      version: '1.0.120',
      date: '2026-12-27',
      changes: [
        {
          id: 'files',
          type: 'feature',
          title: {
            zh: '资源页：用文件夹整理你的所有文件',
            en: 'All your files in one place, in folders of your own',
          },
        },
        {
          id: 'file-trash',
          type: 'feature',
          title: {
            zh: '删除的文件可以恢复到原来的位置',
            en: 'Deleted files can be brought back to their place',
          },
        },
      ],
    },
    {
      version: '1.0.119',
      date: '2026-12-27',
      changes: [
        {
          id: 'comments',
          type: 'feature',
          title: {
            zh: '评论整篇笔记，或其中的几个字',
            en: 'Comment on a note, or on the very words you mean',
          },
        },
        {
          id: 'suggestions',
          type: 'feature',
          title: {
            zh: '以建议的方式修改文字，再逐条接受或拒绝',
            en: 'Suggest changes to a text, and accept or reject each of them',
          },
        },
        {
          id: 'versions',
          type: 'feature',
          title: {
            zh: '查看笔记的历史版本，并恢复任意一版',
            en: 'See what a note has said before, and bring any version back',
          },
        },
      ],
    },
    {
      version: '1.0.118',
      date: '2026-12-27',
      changes: [
        {
          id: 'blocks',
          type: 'feature',
          title: {
            zh: '输入“/”插入表格、分栏、折叠块、图表等内容',
            en: 'Type “/” for tables, columns, toggles, diagrams and more',
          },
        },
        {
          id: 'toolbars',
          type: 'feature',
          title: {
            zh: '编辑器工具栏，以及选中文字时的快捷工具栏',
            en: 'A toolbar for the editor, and another one at the selected text',
          },
        },
        {
          id: 'voice-notes',
          type: 'feature',
          title: { zh: '录制语音笔记', en: 'Record voice notes' },
        },
      ],
    },
    {
      version: '1.0.117',
      date: '2026-12-27',
      changes: [
        {
          id: 'random-walk',
          type: 'feature',
          title: { zh: '随机漫步：重新遇见旧笔记', en: 'Look back: meet your older notes again' },
        },
        {
          id: 'statistics',
          type: 'feature',
          title: {
            zh: '统计你写了多少、何时写、写了什么',
            en: 'See how much, how often and about what you write',
          },
        },
      ],
    },
    {
      version: '1.0.116',
      date: '2026-12-27',
      changes: [
        {
          id: 'search',
          type: 'feature',
          title: {
            zh: '按任意字词搜索笔记，并筛选列表',
            en: 'Find notes by any word in them, and filter every list',
          },
        },
        {
          id: 'selection',
          type: 'feature',
          title: {
            zh: '一次选择多条笔记，归档、打标签或删除',
            en: 'Select several notes to archive, tag or delete them together',
          },
        },
        {
          id: 'daily-review',
          type: 'feature',
          title: { zh: '每日回顾', en: 'Daily review' },
        },
      ],
    },
    {
      version: '1.0.115',
      date: '2026-12-27',
      changes: [
        {
          id: 'sessions',
          type: 'improvement',
          title: {
            zh: '修改密码后，其他设备会自动退出登录',
            en: 'A new password signs out all other devices',
          },
        },
        {
          id: 'bad-connections',
          type: 'fix',
          title: {
            zh: '网络不佳时，页面不再整页失效',
            en: 'A bad connection no longer takes the whole page away',
          },
        },
      ],
    },
    {
      version: '1.0.114',
      date: '2026-12-27',
      changes: [
        {
          id: 'drafts',
          type: 'fix',
          title: {
            zh: '旧草稿不再覆盖其他设备上更新的文字',
            en: 'Old drafts no longer replace newer text from other devices',
          },
        },
        {
          id: 'undo',
          type: 'fix',
          title: { zh: '撤销在长时间编辑后依然可靠', en: 'Undo stays reliable however long you write' },
        },
      ],
    },
    {
      version: '1.0.113',
      date: '2026-12-27',
      changes: [
        {
          id: 'structure',
          type: 'maintenance',
          title: {
            zh: '整理内部结构，为后续功能做准备',
            en: 'A tidier structure inside, ready for what comes next',
          },
        },
      ],
    },
    {
      version: '1.0.112',
      date: '2026-12-26',
      changes: [
        {
          id: 'long-lists',
          type: 'improvement',
          title: { zh: '上万条笔记也能流畅滚动', en: 'Ten thousand notes scroll as smoothly as ten' },
        },
        {
          id: 'long-notes',
          type: 'improvement',
          title: { zh: '很长的笔记也能立即打开', en: 'Very long notes open at once' },
        },
      ],
    },
    {
      version: '1.0.111',
      date: '2026-12-26',
      changes: [
        {
          id: 'editor',
          type: 'feature',
          title: { zh: '所见即所得的编辑器，草稿自动保存', en: 'A rich editor that keeps your drafts' },
        },
        {
          id: 'offline',
          type: 'feature',
          title: {
            zh: '离线时写的笔记会在联网后发送',
            en: 'Notes that you write offline are sent when you are back',
          },
        },
      ],
    },
    {
      version: '1.0.110',
      date: '2026-12-26',
      changes: [
        {
          id: 'cards',
          type: 'feature',
          title: {
            zh: '以卡片、文章或时间线浏览笔记',
            en: 'Browse your notes as cards, articles or a timeline',
          },
        },
        {
          id: 'tags',
          type: 'feature',
          title: { zh: '正文中的标签自动组成标签树', en: 'The hashtags in your text become a tree of tags' },
        },
      ],
    },
    {
      version: '1.0.109',
      date: '2026-12-26',
      changes: [
        {
          id: 'accounts',
          type: 'feature',
          title: {
            zh: '注册、登录，支持简体中文、繁体中文和英文',
            en: 'Sign up and sign in, in English and Chinese',
          },
        },
      ],
    },
  ],
}
