/*
 * Lists the attributes with their labels and colours for the keepsake card, the meters, the radar
 * and the energy total. Its order is the order of display and also assigns the radar's axes.
 */
import type { TextPair } from '../../texts/textPair.ts'
import type { CompanionStats } from '../catalogue/companionSpecies.ts'

interface AttributeStyle {
  id: keyof CompanionStats
  /**
   * On the card, cardLabel replaces only the English text, and the Chinese one stays.
   */
  label: TextPair
  /** A shorter label for the card. */
  cardLabel?: string
  colour: string
  cardColour: string
}

export const attributeStyles: readonly AttributeStyle[] = [
  { id: 'wisdom', label: { en: 'Wisdom', zh: '智慧' }, colour: '#6890F0', cardColour: '#7ECDA6' },
  { id: 'perseverance', label: { en: 'Grit', zh: '毅力' }, colour: '#F08030', cardColour: '#F0A45D' },
  { id: 'creativity', label: { en: 'Creative', zh: '创造' }, colour: '#A890D0', cardColour: '#A890D0' },
  { id: 'agility', label: { en: 'Agility', zh: '灵敏' }, colour: '#78C850', cardColour: '#87B8D6' },
  {
    id: 'teamwork',
    label: { en: 'Teamwork', zh: '协作' },
    cardLabel: 'Team',
    colour: '#F8D030',
    cardColour: '#E0BE42',
  },
]
