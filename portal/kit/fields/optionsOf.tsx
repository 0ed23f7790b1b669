/** The options of a `Select`, from a table of labels or from pairs where their order matters. */
export const optionsOf = (labels: Record<string, string> | Array<readonly [string | number, string]>) =>
  (Array.isArray(labels) ? labels : Object.entries(labels)).map(([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ))
