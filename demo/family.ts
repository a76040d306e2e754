/*
 * Answers the requests about who belongs to a site and how others join it. A member asks for a
 * join code, another account sends that code back to file an application, and an account that
 * getManagedSite lets through accepts or declines it. Sites, members and applications live in the
 * shared world and are changed in place, while join codes sit in a map of their own for each
 * createFamily call. A handler refuses by throwing a Refusal; otherwise its return value is the
 * answer.
 */
import { randomUUID } from 'node:crypto';
import type { JoinApplicationRecord, JoinCodeInfo, SiteDetail } from '../src/services/api/family';
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import { notFoundText, Refusal, type Routes, type Text } from './call';
import { findCountry } from './geography';
import { getAddress } from './site';
import type { Account } from './accountRecord';
import { getCreatorName, getManagedSite, getRole, getSite, markOf, type World } from './world';

/**
 * 24 hours in milliseconds, 86,400,000, so that it can be added to Date.now().
 */
const CODE_LIFE = 24 * 3_600_000;
const roleNames: Record<1 | 2 | 3, Text> = { 1: ['Creator', '创建者'], 2: ['Owner', '户主'], 3: ['User', '用户'] };

/** Who has asked to join one of the account's own sites. */
export function listApplications(world: World, account: Account) {
  // Role 3 is left out here, so plain users of a site see none of its applications.
  const own = world.sites.filter((site) => site.members.some(({ accountId, role }) => accountId === account.id && role !== 3));
  return world.applications.flatMap((application) => {
    const site = own.find(({ id }) => id === application.siteId);
    // The deletion mark is made from account and application together. The application itself
    // stays in the world, so hiding it for one account doesn't withdraw it.
    return site && !world.deleted.has(markOf(account, application.id)) ? [{ application, site }] : [];
  });
}

export function createFamily(world: World): Routes {
  // Keyed by the code itself. Using a code doesn't remove it, so several accounts can apply with
  // the same one until endsAt.
  const joinCodes = new Map<string, { siteId: string; endsAt: number }>();
  const nameOf = (accountId: string) => world.accounts.find(({ id }) => id === accountId)?.name ?? '';

  return {
    'POST /quon/v1/family/searchFamilyInfos': (call) =>
      world.sites.filter((site) => getRole(site, call.account)).map((site) => ({ containerId: site.id, containerName: call.say(site.name) })),

    'GET /quon/v1/family/searchFamilyDetail': (call): SiteDetail => {
      const site = getSite(world, call);
      return {
        containerId: site.id,
        plantName: call.say(site.name),
        familyName: call.say(site.name),
        ownerName: getCreatorName(world, site),
        familyAddress: getAddress(site, call),
        email: site.email,
        capacity: site.batteryKwh,
        pvCapacity: site.pvKw,
        countryCode: site.countryCode,
        countryName: call.say(site.country),
        countryId: findCountry(site.countryCode)?.id ?? 0,
        provinceOrStateId: site.stateCode,
        provinceName: call.say(site.state),
        cityName: call.say(site.city),
        cityId: site.cityId,
        streetAddress: site.street,
        streetAddressTwo: site.streetTwo,
        postalCode: site.postCode,
        timezone: site.zone,
        familyMemberInfoDTOS: site.members.map(({ id, accountId, role }) => ({
          familyMemberId: id,
          memberId: accountId,
          familyMemberName: nameOf(accountId),
          familyRoleType: role,
          familyRoleTypeDesc: call.say(roleNames[role]),
          containerId: site.id,
        })),
      };
    },

    'POST /quon/v1/family/managerFamilyMember': (call) => {
      const site = getManagedSite(world, call);
      const own = getRole(site, call.account);
      const member = site.members.find(({ id }) => id === call.text('familyMemberId'));
      if (!member) throw new Refusal('404', notFoundText);
      const isRemoval = call.text('flag') === '0';
      // The creator can be neither removed nor given another role. A creator may do both to the
      // others, while an owner may only remove plain users: with own 2, flag '0' on a member of
      // role 3 passes, but the same flag on another owner, or a role change for anyone, ends in
      // 403.
      if (member.role === 1 || (own !== 1 && !(isRemoval && member.role === 3))) {
        throw new Refusal('403', ['Your role does not allow this', '您的角色无权执行此操作']);
      }
      // A role other than 2 is stored as 3, so a request can't make a second creator.
      if (isRemoval) site.members = site.members.filter((other) => other !== member);
      else member.role = call.number('familyRoleType') === 2 ? 2 : 3;
      return true;
    },

    'GET /quon/v1/family/getGenerateQrCodeInfo': (call): JoinCodeInfo => {
      const site = getSite(world, call);
      const validCode = randomUUID();
      joinCodes.set(validCode, { siteId: site.id, endsAt: Date.now() + CODE_LIFE });
      return { containerId: site.id, validCode, qrCodeGenerateTimeStamp: Date.now() };
    },

    'POST /quon/v1/familyJoinApplication/saveFamilyJoinApplication': (call) => {
      const code = joinCodes.get(call.text('validCode'));
      // An unknown code, one for another site and one past its time get the same answer. A code is
      // already over in the very millisecond of endsAt.
      if (!code || code.siteId !== call.text('containerId') || code.endsAt <= Date.now()) {
        throw new Refusal('1010', ['This code has expired. Ask for a new one', '二维码已失效，请重新获取']);
      }
      const site = world.sites.find(({ id }) => id === code.siteId)!;
      if (getRole(site, call.account)) throw new Refusal('1011', ['You belong to this plant already', '您已加入该电站']);
      // Status 1 is an application still waiting. Only that blocks a new one, so an account that
      // was declined may ask again.
      if (world.applications.some(({ siteId, accountId, status }) => siteId === site.id && accountId === call.account.id && status === 1)) {
        throw new Refusal('1012', ['You have asked already. The owner will answer', '您已提交申请，请等待审核']);
      }
      world.applications.push({ id: randomUUID(), siteId: site.id, accountId: call.account.id, status: 1, createdAt: Date.now() });
      return true;
    },

    'POST /quon/v1/family/joinFamilyApplyReview': (call) => {
      const site = getManagedSite(world, call);
      // The site must match too, or a manager of one site could answer applications to another.
      const application = world.applications.find(({ id, siteId }) => id === call.text('applicationId') && siteId === site.id);
      // A missing application gives undefined here, which also isn't 1, so it is refused just like
      // an answered one. This also keeps a second acceptance from adding the member twice.
      if (application?.status !== 1) throw new Refusal('404', ['This application was answered already', '该申请已处理']);
      // Only 2 accepts; any other number is stored as 3, which declines.
      application.status = call.number('status') === 2 ? 2 : 3;
      if (application.status === 2) site.members.push({ id: randomUUID(), accountId: application.accountId, role: 3 });
      return true;
    },

    'POST /quon/v1/familyJoinApplication/getFamilyJoinApplicationMsgs': (call) => {
      // New applications are pushed at the end, so reversing puts the latest first.
      // listApplications returns a fresh array, which leaves the world's own order untouched.
      const page = call.page(listApplications(world, call.account).reverse());
      return {
        ...page,
        list: page.list.map(({ application, site }): JoinApplicationRecord => {
          const [applicant, siteName] = [nameOf(application.accountId), call.say(site.name)];
          return {
            applicationId: application.id,
            containerId: site.id,
            status: application.status,
            readStatus: world.read.has(markOf(call.account, application.id)) ? 1 : 0,
            msg: call.say([`${applicant} asks to join ${siteName}`, `${applicant} 申请加入 ${siteName}`]),
            createDate: application.createdAt,
            createDateStr: formatYmdHmsFromTs(application.createdAt, site.zone),
          };
        }),
      };
    },
  };
}
