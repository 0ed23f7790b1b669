/**
 * A legend for colored bars. Each entry has the CSS class that fills its dot, and its text. Entries without text are
 * left out.
 */
export function Legend({ entries }: { entries: Array<[fill: string, text: string | false]> }) {
  return (
    <ul className="flex flex-wrap gap-x-3.5 gap-y-1 text-caption text-muted">
      {entries.map(
        ([fill, text]) =>
          text && (
            <li key={fill} className="flex items-center gap-1.5">
              <span className={`size-2 rounded-full ${fill}`} />
              {text}
            </li>
          ),
      )}
    </ul>
  )
}
