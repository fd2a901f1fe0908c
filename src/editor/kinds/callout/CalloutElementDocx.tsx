import { SlateElement, type SlateElementProps } from 'platejs/static'
import type { Callout } from '../../document/document.ts'
import { emojiFonts } from './CalloutElementStatic.tsx'

/** A table with two cells: Word has no other box that holds an emoji beside several paragraphs. */
export const CalloutElementDocx = ({ children, ...props }: SlateElementProps<Callout>) => (
  <SlateElement {...props}>
    <table
      style={{
        width: '100%',
        borderCollapse: 'collapse',
        border: 'none',
        backgroundColor: props.element.backgroundColor || '#f4f4f5',
        borderRadius: '4px',
        margin: '4pt 0',
      }}
    >
      <tbody>
        <tr>
          <td
            data-plate-prevent-deserialization
            style={{
              width: '30px',
              verticalAlign: 'top',
              padding: '8px 4px 8px 8px',
              border: 'none',
              fontSize: '18px',
              fontFamily: emojiFonts,
            }}
          >
            {props.element.icon || '💡'}
          </td>
          <td style={{ verticalAlign: 'top', padding: '8px 8px 8px 4px', border: 'none' }}>{children}</td>
        </tr>
      </tbody>
    </table>
  </SlateElement>
)
