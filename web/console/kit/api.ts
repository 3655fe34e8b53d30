export const sanctionPath = (userId: number, kind: 'suspend' | 'unsuspend' | 'ban' | 'unban') =>
  `/api/admin/users/${userId}/${kind}`
