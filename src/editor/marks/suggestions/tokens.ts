import { type Descendant, ElementApi, type Path, type TElement, type TText } from 'platejs'
import { isBlock, isText } from '../../document/nodeKinds.ts'
import { isLine } from './resolveSuggestions.ts'
import { blockSuggestion, inlineSuggestions, isSuggestionKey, type SuggestionData } from './suggestionData.ts'

export type Token = CharacterToken | ElementToken

interface CharacterToken {
  key: string
  kind: 'character'
  character: string
  /** The text node that it is from. */
  node: TText
  link?: TElement
}

interface ElementToken {
  key: string
  /** That of a line. */
  id?: unknown
  /** An element in a line, the end of a line, whose node is the line, or a block that is no line. */
  kind: 'inline' | 'line' | 'block'
  node: TElement
  link?: TElement
}

/** The characters, ends of lines and elements of some blocks, in their order. */
export function tokensOf(blocks: Descendant[]): Token[] {
  const tokens: Token[] = []
  for (const node of blocks) {
    if (!isBlock(node)) continue
    if (isLine(node)) {
      for (const child of node.children) addInline(tokens, child)
      // A new end of a line is not the removed one beside it.
      const data = blockSuggestion(node)
      const key = data?.type === 'remove' ? `\n${stateOf(data)}` : '\n'
      tokens.push({ key, id: node.id, kind: 'line', node })
    } else tokens.push({ key: `\n${stateOf(blockSuggestion(node))}${node.id}`, kind: 'block', node })
  }
  return tokens
}

/** What was inserted or removed is not the same as the text beside it. */
const stateOf = (data?: SuggestionData) => (data && data.type !== 'update' ? `${data.type} ${data.id} ` : '')

function addInline(tokens: Token[], node: Descendant, link?: TElement) {
  const prefix = `${link ? `${link.url} ` : ''}${stateOf(inlineSuggestions(node).at(-1))}`
  if (!ElementApi.isElement(node)) {
    for (const character of node.text) {
      tokens.push({ key: prefix + character, kind: 'character', character, node, link })
    }
  } else if (node.type === 'a') {
    for (const child of node.children) addInline(tokens, child, node)
  } else tokens.push({ key: `${prefix}${contentOf(node)}`, kind: 'inline', node, link })
}

const contentOf = (element: TElement) =>
  JSON.stringify(Object.entries(element).filter(([key]) => key !== 'children' && !isSuggestionKey(key)))

/** How many tokens there are before a point in some blocks. Undefined if it is inside a block that is no line. */
export function tokensBefore(blocks: Descendant[], [index = 0, ...path]: Path, offset: number) {
  const block = blocks[index]
  if (!block || !isBlock(block) || !isLine(block)) return undefined
  return tokensOf(blocks.slice(0, index)).length + tokensInLine(block.children, path, offset)
}

function tokensInLine(nodes: Descendant[], [index = 0, ...path]: Path, offset: number): number {
  const tokens: Token[] = []
  for (const node of nodes.slice(0, index)) addInline(tokens, node)
  const node = nodes[index]
  if (node && isText(node)) return tokens.length + [...node.text.slice(0, offset)].length
  return tokens.length + (node && ElementApi.isElement(node) ? tokensInLine(node.children, path, offset) : 0)
}

/** The element of a token that is no character. */
export const elementOf = (token?: Token) => (token && token.kind !== 'character' ? token.node : undefined)

export const suggestionIn = ({ kind, node }: Token) =>
  kind === 'line' || kind === 'block' ? blockSuggestion(node) : inlineSuggestions(node).at(-1)
