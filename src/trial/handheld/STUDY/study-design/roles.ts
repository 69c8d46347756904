import commonRoles from '@/trial/common_study/study-design/roles';

// On the handheld, site users may add site users. The list is changed in place, as every part of the study
// design shares it.
const added = commonRoles.roles.find(({ id }) => id === 'site')?.addPermissionsList;
if (added && !added.includes('site')) added.push('site');

export default commonRoles;
