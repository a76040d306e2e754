const weak = { label: 'engineerEditPassword.weak', color: '#ef4444', width: '33%' } as const;
const medium = { label: 'engineerEditPassword.medium', color: '#f59e0b', width: '66%' } as const;
const strong = { label: 'engineerEditPassword.strong', color: '#22c55e', width: '100%' } as const;

/** How hard the password is to guess; it informs and blocks nothing. */
export function getPasswordStrength(typed: string) {
  const password = typed.trim();
  if (!password) return { ...weak, color: '#6b7280', width: '0%' } as const;
  const points = [password.length >= 8, /[a-z]/.test(password) && /[A-Z]/.test(password), /\d/.test(password), /[^a-z\d]/i.test(password)];
  return [weak, weak, medium, medium, strong][points.filter(Boolean).length]!;
}

export type InstallerPasswordForm = { currentPwd: string; newPwd: string; confirmPwd: string };

/** What is wrong with each trimmed value; null where nothing is. */
export function getInstallerPasswordErrors({ currentPwd, newPwd, confirmPwd }: InstallerPasswordForm) {
  return {
    currentPwd: currentPwd ? null : 'validation.enterOldPassword',
    newPwd: newPwd.length < 8 ? 'validation.newPasswordMin8' : newPwd === currentPwd ? 'validation.passwordSameAsOld' : null,
    confirmPwd: !confirmPwd ? 'validation.confirmNewPassword' : confirmPwd === newPwd ? null : 'validation.passwordMismatch',
  };
}
