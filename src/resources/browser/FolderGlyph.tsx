/** A yellow folder, in the shape of the file icons. `size` is in pixels. */
export const FolderGlyph = ({ size }: { size: number }) => (
  <svg aria-hidden="true" className="folder-glyph" width={size} height={size} viewBox="0 0 48 48">
    <path d="M5 13a4 4 0 0 1 4-4h9.5a4 4 0 0 1 2.8 1.2L24 13h15a4 4 0 0 1 4 4v3H5z" />
    <path d="M5 18a3 3 0 0 1 3-3h32a3 3 0 0 1 3 3v17a4 4 0 0 1-4 4H9a4 4 0 0 1-4-4z" />
  </svg>
)
