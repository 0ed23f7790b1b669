/** Renders the options of a `Select` from an object with labels, or from pairs if their order matters. */
export const renderOptions = (labels: Record<string, string> | Array<readonly [string | number, string]>) =>
  (Array.isArray(labels) ? labels : Object.entries(labels)).map(([value, label]) => (
    <option key={value} value={value}>
      {label}
    </option>
  ))
