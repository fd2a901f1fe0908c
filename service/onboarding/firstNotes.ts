import type { Database } from '../database/openDatabase.ts'
import { createNote } from '../notes/saveNote.ts'

interface FirstNotes {
  title: string
  article: string
  todo: string
}

const texts = {
  en: {
    title: 'A place for your thoughts',
    article: `Short thoughts go into **Quenz**, longer ones become **notes** like this one.

- A word after # is a tag, and finds all that belongs together: #start
- Pictures, files and recordings go straight into the text.
- What others should read, you publish on your blog. Switch it on first, in the settings.

This note is yours: change it, or delete it.`,
    todo: `My first days here #start

- [x] Take a look around
- [ ] Write down one thought
- [ ] Find it again with the search`,
  },
  zh: {
    title: '安放想法的地方',
    article: `简短的想法写进**闪念**，长一些的就成为像这样的**笔记**。

- 用 # 开头的词是标签，把相关的内容聚在一起：#开始
- 图片、文件和录音可以直接放进正文。
- 想让别人读到的内容，可以发布到你的博客。请先在设置中开启博客。

这篇笔记属于你：可以修改，也可以删除。`,
    todo: `在这里的头几天 #开始

- [x] 四处看看
- [ ] 写下一个想法
- [ ] 用搜索再找到它`,
  },
  'zh-TW': {
    title: '安放想法的地方',
    article: `簡短的想法寫進**閃念**，長一些的就成為像這樣的**筆記**。

- 用 # 開頭的詞是標籤，把相關的內容聚在一起：#開始
- 圖片、檔案和錄音可以直接放進內文。
- 想讓別人讀到的內容，可以發布到你的部落格。請先在設定中開啟部落格。

這篇筆記屬於你：可以修改，也可以刪除。`,
    todo: `在這裡的頭幾天 #開始

- [x] 四處看看
- [ ] 寫下一個想法
- [ ] 用搜尋再找到它`,
  },
} satisfies Record<string, FirstNotes>

function inLanguage(accepted = ''): FirstNotes {
  if (/^zh-(?:tw|hk|mo|hant)/i.test(accepted)) return texts['zh-TW']
  return /^zh/i.test(accepted) ? texts.zh : texts.en
}

/** Writes a short article and a list of things to do, for people who have written nothing yet. */
export async function writeFirstNotes(database: Database, ownerId: string, accepted?: string) {
  const { title, article, todo } = inLanguage(accepted)
  const published = await createNote(database, ownerId, { type: 'NOTE', title, content: article })
  const list = await createNote(database, ownerId, { type: 'QUENZ', content: todo })
  return { publishedNoteId: published.id, todoNoteId: list.id }
}
