/** How an order that is late is marked, by the server's warning level. */
export const lateness: Record<number, { text: string; colour: string }> = {
  1: { text: 'Đơn hàng hơn 10 phút chưa hoàn tất.', colour: '#ffff69' },
  2: { text: 'Đơn hàng hơn 15 phút chưa hoàn tất.', colour: '#ffaaaa' },
}
