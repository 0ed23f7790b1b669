export const Pane = () => <h1>Llegó</h1>
