/** The online half's page on which a pallet is checked. */
export function show(element, _session, pallet) {
  const says = Object.assign(document.createElement('p'), { role: 'status' })
  const pass = Object.assign(document.createElement('button'), { textContent: 'Pallet đạt QC' })
  element.style = 'display: grid; gap: 14px'
  pass.onclick = async () => {
    // A refusal by the server is shown like a success, as the text of its reply; fetch rejects
    // only when no reply comes, which the catch turns into a message.
    const answer = fetch('/online/qc', { method: 'POST', body: pallet }).then((reply) => reply.text())
    says.textContent = await answer.catch(() => 'Không kết nối được với máy chủ.')
  }
  element.append(says, pass)
}
