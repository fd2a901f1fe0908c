/*
 * Holds a title and an explaining sentence for each capability in the four consent languages.
 * English and Simplified Chinese are written out in full; Traditional Chinese is derived from the
 * Simplified table by replacing phrases, and Arabic by setting each title into one fixed sentence.
 * The derived tables are built once, while the module loads, so the constants they read must stand
 * above CAPABILITY_TEXTS. Lookups go by language first and then by capability.
 */
import { CAPABILITIES, type Capability } from '../vocabulary.ts'
import { replacePhrases, ZH_TW_PHRASES } from './zhTwPhrases.ts'

/**
 * Adding a language here stops CAPABILITY_TEXTS, and the fixed headings in buildConsentText.ts,
 * from compiling until both have an entry for it. The type checker does not ask for a branch in
 * consentLocaleFor, and without one the new language is never chosen.
 */
export type ConsentLocale = 'en' | 'zh-CN' | 'zh-TW' | 'ar'

/** What an App may do, and one sentence that explains it. */
type CapabilityText = readonly [title: string, description: string]
/**
 * The Record demands a pair for each member of Capability and refuses unknown keys in a literal. A
 * forgotten text is thus a type error in the written tables, and not an undefined that
 * localizeCapability would fail to destructure.
 */
type CapabilityTable = Readonly<Record<Capability, CapabilityText>>

/**
 * Also what people read when their language has no table, because consentLocaleFor ends in 'en'.
 * Neighbouring entries differ in reach, and the wording has to keep that difference:
 * notes:read:current covers the note being looked at, notes:read:selected the notes picked for the
 * App, and notes:read:all every note at any time. A new capability needs an entry here, one in
 * simplifiedChinese and a title in CAPABILITY_TITLES_AR.
 */
const english: CapabilityTable = {
  'data:own:read': ['Read its own data', 'The App can read the records that it keeps for you.'],
  'data:own:write': [
    'Change its own data',
    'The App can add, change and delete the records that it keeps for you.',
  ],
  'state:own:read': ['Read its own settings', 'The App can read how you have set it up.'],
  'state:own:write': ['Change its own settings', 'The App can remember how you have set it up.'],
  'assets:own:read': ['Read its own files', 'The App can open the files that it keeps for you.'],
  'assets:own:write': ['Store files', 'The App can keep files with its records.'],
  'secrets:own:read': [
    'Reveal encrypted secrets',
    'The App can read the passwords and other secrets that you keep in it.',
  ],
  'secrets:own:write': [
    'Store encrypted secrets',
    'The App can keep passwords and other secrets for you, encrypted.',
  ],
  'secrets:share': [
    'Create links to secrets',
    'The App can create links by which others open a secret that you keep in it.',
  ],
  'notes:create': ['Create notes', 'The App can add new notes to yours.'],
  'notes:read:current': ['Read the open note', 'The App can read the note that you are looking at.'],
  'notes:read:selected': ['Read selected notes', 'The App can read the notes that you select for it.'],
  'notes:read:all': ['Read all notes', 'The App can read every one of your notes at any time.'],
  'notes:update:current': ['Change the open note', 'The App can change the note that you are looking at.'],
  'notes:update:selected': ['Change selected notes', 'The App can change the notes that you select for it.'],
  'notes:trash': ['Move notes to the recycle bin', 'The App can move your notes to the recycle bin.'],
  'search:index:lexical': ['Add text to the search', 'The search finds what you keep in the App.'],
  'search:index:semantic': [
    'Add content to the AI search',
    'The AI search finds what you keep in the App by its meaning.',
  ],
  'ai:generate': [
    'Use AI generation',
    'The App can send text to the AI model that you have chosen, and use its answers.',
  ],
  'ai:embedding': ['Create embeddings', 'The App can have an AI model compare texts by their meaning.'],
  'ai:transcription': [
    'Transcribe media',
    'The App can have an AI model turn recordings and videos into text.',
  ],
  'network:http': ['Connect to declared sites', 'The App can exchange data with the domains that you allow.'],
  'network:stream': [
    'Stream from declared sites',
    'The App can play sound and video from the domains that you allow.',
  ],
  'provider:connect': [
    'Use a connected account',
    'The App can use accounts at other services that you connect with it.',
  ],
  'background:recipes': [
    'Sync in the background',
    'The App can bring its data up to date while it is closed.',
  ],
  'background:scheduled': ['Run on a schedule', 'The App can run by itself at the times that it has set.'],
  'device:geolocation': ['Use your location', 'The App can find out where your device is.'],
  'device:notifications': ['Send notifications', 'The App can show notifications on your device.'],
  'companion:activity': [
    'Add progress to your companion',
    'What you do in the App helps your companion grow.',
  ],
  'files:selected': ['Read selected files', 'The App can read the files that you select for it.'],
  'browser:active-tab': [
    'Read the active browser tab',
    'The App can read the web page that you are looking at.',
  ],
  'telemetry:anonymous': [
    'Send anonymous usage figures',
    'The App can report how it is used, but not by whom.',
  ],
  'telemetry:diagnostics': [
    'Send diagnostic reports',
    'The App can send technical details when something goes wrong.',
  ],
}

/**
 * The source of two languages: each title and description is shown as it stands for zh-CN, and
 * goes through replacePhrases with ZH_TW_PHRASES for zh-TW. Whoever changes a word here should
 * read the Traditional result as well, since a new word may need a phrase of its own there. The
 * order of the entries has no effect on either table, because both are read by key.
 */
const simplifiedChinese: CapabilityTable = {
  'data:own:read': ['读取自己的数据', '此应用可以读取它为你保存的记录。'],
  'data:own:write': ['更改自己的数据', '此应用可以新建、修改和删除它为你保存的记录。'],
  'state:own:read': ['读取自己的设置', '此应用可以读取它自己的设置。'],
  'state:own:write': ['更改自己的设置', '此应用可以保存它自己的设置。'],
  'assets:own:read': ['读取自己的文件', '此应用可以打开它为你保存的文件。'],
  'assets:own:write': ['保存文件', '此应用可以把文件和它的记录一起保存。'],
  'secrets:own:read': ['查看加密的机密信息', '此应用可以读取你存放在其中的密码和其他机密信息。'],
  'secrets:own:write': ['保存加密的机密信息', '此应用可以为你加密保存密码和其他机密信息。'],
  'secrets:share': ['创建机密信息的分享链接', '此应用可以创建链接，让其他人打开你存放在其中的机密信息。'],
  'notes:create': ['创建笔记', '此应用可以在你的笔记中添加新笔记。'],
  'notes:read:current': ['读取打开的笔记', '此应用可以读取你正在查看的笔记。'],
  'notes:read:selected': ['读取选中的笔记', '此应用可以读取你为它选择的笔记。'],
  'notes:read:all': ['读取所有笔记', '此应用可以随时读取你的每一条笔记。'],
  'notes:update:current': ['更改打开的笔记', '此应用可以修改你正在查看的笔记。'],
  'notes:update:selected': ['更改选中的笔记', '此应用可以修改你为它选择的笔记。'],
  'notes:trash': ['把笔记移到回收站', '此应用可以把你的笔记移到回收站。'],
  'search:index:lexical': ['把文字加入搜索', '搜索可以找到你存放在此应用中的内容。'],
  'search:index:semantic': ['把内容加入 AI 搜索', 'AI 搜索可以按含义找到你存放在此应用中的内容。'],
  'ai:generate': ['使用 AI 生成', '此应用可以把文字发送给你选择的 AI 模型，并使用它的回答。'],
  'ai:embedding': ['创建嵌入向量', '此应用可以让 AI 模型按含义比较文字。'],
  'ai:transcription': ['转写媒体', '此应用可以让 AI 模型把录音和视频转成文字。'],
  'network:http': ['连接已声明的网站', '此应用可以与你允许的域名交换数据。'],
  'network:stream': ['从已声明的网站播放媒体', '此应用可以播放你允许的域名上的声音和视频。'],
  'provider:connect': ['使用已连接的账号', '此应用可以使用你为它连接的其他服务的账号。'],
  'background:recipes': ['在后台同步', '此应用关闭时也可以更新它的数据。'],
  'background:scheduled': ['按计划运行', '此应用可以在它设定的时间自动运行。'],
  'device:geolocation': ['使用你的位置', '此应用可以知道你的设备在哪里。'],
  'device:notifications': ['发送通知', '此应用可以在你的设备上显示通知。'],
  'companion:activity': ['增加伙伴的进度', '你在此应用中做的事会帮助你的伙伴成长。'],
  'files:selected': ['读取选中的文件', '此应用可以读取你为它选择的文件。'],
  'browser:active-tab': ['读取当前的浏览器标签页', '此应用可以读取你正在查看的网页。'],
  'telemetry:anonymous': ['发送匿名的使用统计', '此应用可以报告它的使用情况，但不会说明是谁在使用。'],
  'telemetry:diagnostics': ['发送诊断报告', '此应用可以在出错时发送技术细节。'],
}

/**
 * Titles only, as the Arabic description is made from the title. Each one must therefore read well
 * twice: alone as a heading, and after the colon within the sentence that CAPABILITY_TEXTS puts
 * around it.
 */
const CAPABILITY_TITLES_AR: Readonly<Record<Capability, string>> = {
  'data:own:read': 'قراءة بيانات التطبيق',
  'data:own:write': 'تغيير بيانات التطبيق',
  'state:own:read': 'قراءة إعدادات التطبيق',
  'state:own:write': 'تغيير إعدادات التطبيق',
  'assets:own:read': 'قراءة ملفات التطبيق',
  'assets:own:write': 'تخزين ملفات التطبيق',
  'secrets:own:read': 'كشف الأسرار المشفرة',
  'secrets:own:write': 'تخزين الأسرار المشفرة',
  'secrets:share': 'إنشاء روابط مشاركة الأسرار',
  'notes:create': 'إنشاء ملاحظات',
  'notes:read:current': 'قراءة الملاحظة المفتوحة',
  'notes:read:selected': 'قراءة الملاحظات المحددة',
  'notes:read:all': 'قراءة جميع الملاحظات',
  'notes:update:current': 'تغيير الملاحظة المفتوحة',
  'notes:update:selected': 'تغيير الملاحظات المحددة',
  'notes:trash': 'نقل الملاحظات إلى سلة المحذوفات',
  'search:index:lexical': 'إضافة النص إلى البحث',
  'search:index:semantic': 'إضافة المحتوى إلى بحث الذكاء الاصطناعي',
  'ai:generate': 'استخدام توليد الذكاء الاصطناعي',
  'ai:embedding': 'إنشاء التضمينات',
  'ai:transcription': 'نسخ الوسائط',
  'network:http': 'الاتصال بالمواقع المعلنة',
  'network:stream': 'البث من المواقع المعلنة',
  'provider:connect': 'استخدام حساب متصل',
  'background:recipes': 'تشغيل المزامنة في الخلفية',
  'background:scheduled': 'التشغيل وفق جدول',
  'device:geolocation': 'استخدام موقعك',
  'device:notifications': 'إرسال الإشعارات',
  'companion:activity': 'إضافة تقدم الرفيق',
  'files:selected': 'قراءة الملفات المحددة',
  'browser:active-tab': 'قراءة علامة تبويب المتصفح النشطة',
  'telemetry:anonymous': 'إرسال مقاييس استخدام مجهولة',
  'telemetry:diagnostics': 'إرسال تقارير تشخيصية',
}

/** Asks for the text of each capability, so that none can be missing. */
const buildCapabilityTable = (textOf: (capability: Capability) => CapabilityText) =>
  Object.fromEntries(CAPABILITIES.map((capability) => [capability, textOf(capability)])) as CapabilityTable

/**
 * The entries for en and zh-CN are checked key by key by the compiler. For zh-TW and ar the cast
 * in buildCapabilityTable takes that check away, so their completeness rests on CAPABILITIES
 * listing every member of Capability.
 */
export const CAPABILITY_TEXTS: Readonly<Record<ConsentLocale, CapabilityTable>> = {
  en: english,
  'zh-CN': simplifiedChinese,
  'zh-TW': buildCapabilityTable((capability) => {
    const [title, description] = simplifiedChinese[capability]
    // Title and description are converted one at a time, so no phrase can match across the border
    // between them, and the pair keeps its order.
    return [replacePhrases(title, ZH_TW_PHRASES), replacePhrases(description, ZH_TW_PHRASES)]
  }),
  ar: buildCapabilityTable((capability) => {
    const title = CAPABILITY_TITLES_AR[capability]
    // The title appears twice in the result. For notes:create the pair is the bare title, then the
    // fixed sentence with that same title after its colon, so a corrected title corrects the
    // description too.
    return [title, `يتيح هذا الإذن للتطبيق ما يلي: ${title}، ضمن الحدود التي يعرضها Quenzo.`]
  }),
}
