import type { TourStep } from '../../contracts/onboarding/onboardingState.ts'

interface CaptionSet {
  title: string
  intro: string
  /** Asked before the tour ends early. */
  exit: string
  /** The text for "publish" if the example note is not published. */
  publishEmpty: string
  /** Each text must make sense without a highlighted element. */
  steps: Partial<Record<TourStep, string>>
  /** The last step on phones, where the mascot doesn't stay on the page: with the assistant in the bottom bar, and without. */
  completeOnPhone: string
  completeWithoutAi: string
  exitButton: string
  start: string
  next: string
  finish: string
  /** For people without a mouse, behind each of these three. */
  byKey: string
  /** The same, on the first page alone. */
  exitByKey: string
}

export const tourCaptions: Record<'en' | 'zh' | 'zh-TW', CaptionSet> = {
  en: {
    title: 'A short look around',
    intro: 'Hello! I live here. In one minute you will know your way around.',
    exit: 'Leave the tour? The settings will show it again whenever you like.',
    publishEmpty:
      'Publish a note on your blog, and everyone can read it. First switch it on under your picture, in “My blog”.',
    steps: {
      homepage: 'Behind your picture is everything that is yours, and the way to your blog.',
      'homepage-content': 'On your blog others read what you publish, and nothing else.',
      companions: 'Companions live here. You can raise one: it grows with everything you write.',
      'return-home': 'Everything begins on this page. Whatever crosses your mind, write it down.',
      'quenzo-note':
        'Short thoughts are a quenz. Longer ones become notes, with headings, pictures and tables.',
      'random-walk': '“Look back” shows you again what you wrote long ago.',
      publish: 'What you have published comes down again just as quickly.',
      resources: 'All your files are in one place: those from your notes, and those that you upload.',
      todo: 'Notes can hold things to do. Tick them off right in the list.',
      complete: "That's all. I'm always here if you want to ask me something.",
    },
    completeOnPhone: "That's all. For questions, press the stars below.",
    completeWithoutAi: "That's all.",
    exitButton: 'Exit tour',
    start: 'Click anywhere to start',
    next: 'Click anywhere to continue',
    finish: 'Click anywhere to finish',
    byKey: 'Enter to go on',
    exitByKey: 'Esc to exit',
  },
  zh: {
    title: '花一分钟四处看看',
    intro: '你好！我就住在这里。跟我走一圈，很快就熟悉了。',
    exit: '要离开演示吗？以后可以在设置里重新播放。',
    publishEmpty: '把笔记发布到你的博客，所有人都能读到。请先点开头像，在“我的博客”中开启。',
    steps: {
      homepage: '点开头像，属于你的都在这里，也能从这里去你的博客。',
      'homepage-content': '在你的博客里，别人只能看到你发布的内容。',
      companions: '萌伴们住在这里。喜欢的话可以养一只，它会随着你写下的内容长大。',
      'return-home': '一切从这里开始。想到什么，就写下来。',
      'quenzo-note': '简短的想法随手记下，长一些的写成笔记，可以有标题、图片和表格。',
      'random-walk': '“记忆漫步”会带你重温很久以前写下的内容。',
      publish: '已经发布的内容，同样点一下就能撤下。',
      resources: '笔记里的文件和你上传的文件，都放在这里。',
      todo: '笔记里可以放待办事项，直接在列表里打勾。',
      complete: '就是这些。有问题随时可以问我。',
    },
    completeOnPhone: '就是这些。有问题就按下面的星星。',
    completeWithoutAi: '就是这些。',
    exitButton: '退出演示',
    start: '点击任意位置开始',
    next: '点击任意位置继续',
    finish: '点击任意位置完成',
    byKey: 'Enter 继续',
    exitByKey: 'Esc 退出',
  },
  'zh-TW': {
    title: '花一分鐘四處看看',
    intro: '你好！我就住在這裡。跟我走一圈，很快就熟悉了。',
    exit: '要離開導覽嗎？以後可以在設定裡重新播放。',
    publishEmpty: '把筆記發布到你的部落格，所有人都能讀到。請先點開頭像，在「我的部落格」中開啟。',
    steps: {
      homepage: '點開頭像，屬於你的都在這裡，也能從這裡前往你的部落格。',
      'homepage-content': '在你的部落格裡，別人只能看到你發布的內容。',
      companions: '萌伴們住在這裡。喜歡的話可以養一隻，牠會隨著你寫下的內容長大。',
      'return-home': '一切從這裡開始。想到什麼，就寫下來。',
      'quenzo-note': '簡短的想法隨手記下，長一些的寫成筆記，可以有標題、圖片和表格。',
      'random-walk': '「記憶漫步」會帶你重溫很久以前寫下的內容。',
      publish: '已經發布的內容，同樣點一下就能撤下。',
      resources: '筆記裡的檔案和你上傳的檔案，都放在這裡。',
      todo: '筆記裡可以放待辦事項，直接在清單裡打勾。',
      complete: '就是這些。有問題隨時可以問我。',
    },
    completeOnPhone: '就是這些。有問題就按下面的星星。',
    completeWithoutAi: '就是這些。',
    exitButton: '離開導覽',
    start: '點擊任意位置開始',
    next: '點擊任意位置繼續',
    finish: '點擊任意位置完成',
    byKey: 'Enter 繼續',
    exitByKey: 'Esc 離開',
  },
}

/** Nobody clicks there. The Chinese words fit both. */
export const englishByTouch: CaptionSet = {
  ...tourCaptions.en,
  start: 'Tap anywhere to start',
  next: 'Tap anywhere to continue',
  finish: 'Tap anywhere to finish',
}
