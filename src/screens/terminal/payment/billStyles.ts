/** Styles of the paper: 68 mm wide, on which a line of 27 characters reaches from edge to edge. */
export const billStyles = `
@page { margin: 0 }
html { font-size: 14px }
body { margin: 0 }
.bill {
  width: 68mm;
  background: white;
  color: black;
  font-family: monospace;
  font-size: 1.1rem;
  text-align: left;
  white-space: pre-wrap;
  overflow-wrap: anywhere;
}
.bill p { margin: 0 }
.center { text-align: center }
.row { display: flex }
.row span { flex: 1 1 0 }
.row span:nth-child(2) { text-align: center }
.row span:last-child { text-align: right }
.bold { font-weight: bold }
img { display: block; height: 100px; margin: 0 auto }
`
