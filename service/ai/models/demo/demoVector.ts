/** Words that mean the same to the demo model. */
const synonyms = [
  ['car', 'automobile', 'vehicle', '汽车', '轿车', '车'],
  ['doctor', 'physician', 'surgeon', '医生', '大夫'],
  ['dog', 'puppy', 'hound', '狗', '小狗'],
  ['cat', 'kitten', '猫', '小猫'],
  ['money', 'cash', 'budget', '钱', '预算'],
  ['trip', 'journey', 'travel', 'vacation', 'holiday', '旅行', '旅游', '度假'],
  ['meal', 'dinner', 'lunch', 'breakfast', '吃饭', '晚饭', '午饭', '早饭'],
  ['happy', 'glad', 'joyful', '高兴', '开心', '快乐'],
  ['buy', 'purchase', 'shopping', '买', '购买', '购物'],
  ['house', 'home', 'apartment', '房子', '家', '公寓'],
  ['meeting', 'appointment', '会议', '开会'],
  ['sea', 'ocean', 'seaside', '海', '大海', '海边'],
  ['movie', 'film', 'cinema', '电影', '影片'],
  ['book', 'novel', 'reading', '书', '小说', '读书'],
  ['child', 'kid', 'children', '孩子', '小孩', '儿童'],
]

const ideas = new Map(synonyms.flatMap((words) => words.map((word) => [word, words[0]])))

const filler = new Set(
  'a an and are as at be by for from i in is it its me my of on or our that the this to was we with you 的 了 是 在 我 和 有 也'.split(
    ' ',
  ),
)

/** Numbers in a vector. */
const length = 512

/** Known ideas outweigh the other words, so that one word finds a whole paragraph. */
const weightOfIdea = 4

/** The words of a text as a vector: texts with the same words, or with synonyms, are near to each other. */
export function demoVector(text: string): number[] {
  const vector = new Array<number>(length).fill(0)
  const words = new Intl.Segmenter('zh', { granularity: 'word' }).segment(text.toLowerCase())
  for (const { segment, isWordLike } of words) {
    if (!isWordLike || filler.has(segment)) continue
    const idea = ideas.get(segment) ?? ideas.get(segment.replace(/s$/, ''))
    const word = idea ?? segment.replace(/s$/, '')
    const hash = [...word].reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 1_000_003, 7)
    vector[hash % length] = idea ? weightOfIdea : 1
  }
  return vector
}
