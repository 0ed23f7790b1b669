/**
 * Puts a muted note after a field's label text.
 */
export const LabelWithNote = ({ mark, children }: { mark: string; children: string }) => (
  <>
    {children} <span className="font-medium text-muted">{mark}</span>
  </>
)
