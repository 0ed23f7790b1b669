/** The Figma logo in its own colors, which are the same in every theme. */
export function FigmaMark() {
  return (
    <svg aria-hidden="true" viewBox="0 0 30 45" style={{ width: 16, height: 24 }} className="shrink-0">
      <path fill="#f24e1e" d="M15 0v15H7.5a7.5 7.5 0 0 1 0-15z" />
      <path fill="#ff7262" d="M15 0v15h7.5a7.5 7.5 0 0 0 0-15z" />
      <path fill="#a259ff" d="M15 15v15H7.5a7.5 7.5 0 0 1 0-15z" />
      <circle fill="#1abcfe" cx="22.5" cy="22.5" r="7.5" />
      <path fill="#0acf83" d="M7.5 30H15v7.5A7.5 7.5 0 1 1 7.5 30z" />
    </svg>
  )
}
